using Engine.Particles;

namespace Game.Match.Effects;

/// <summary>Remembers the settings of a particle system's color over lifetime module.</summary>
[Snapshot(typeof(ColorOverLifetimeModule))]
public readonly partial struct ColorOverLifetimeModuleModel
{
    private readonly MinMaxGradient _color;
    private readonly bool _enabled;
}
