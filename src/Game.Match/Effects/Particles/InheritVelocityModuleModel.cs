using Engine.Particles;

namespace Game.Match.Effects;

/// <summary>Remembers the settings of a particle system's inherit velocity module.</summary>
[Snapshot(typeof(InheritVelocityModule))]
public readonly partial struct InheritVelocityModuleModel
{
    private readonly MinMaxCurve _curve;
    private readonly float _curveMultiplier;
    private readonly bool _enabled;
    private readonly InheritVelocityMode _mode;
}
