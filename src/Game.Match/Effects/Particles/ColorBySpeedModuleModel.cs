using System.Numerics;
using Engine.Particles;

namespace Game.Match.Effects;

/// <summary>Remembers the settings of a particle system's color by speed module.</summary>
[Snapshot(typeof(ColorBySpeedModule))]
public readonly partial struct ColorBySpeedModuleModel
{
    private readonly MinMaxGradient _color;
    private readonly bool _enabled;
    private readonly Vector2 _range;
}
