/*
 * Carries the force settings from one particle system to another as a part of ParticleSystemModel,
 * with a curve and a multiplier for each of the three axes.
 */
using Engine.Particles;

namespace Game.Match.Effects;

/// <summary>Remembers the settings of a particle system's force over lifetime module.</summary>
[Snapshot(typeof(ForceOverLifetimeModule))]
public readonly partial struct ForceOverLifetimeModuleModel
{
    private readonly bool _enabled;
    private readonly bool _randomized;
    private readonly SimulationSpace _space;
    private readonly MinMaxCurve _x;
    private readonly float _xMultiplier;
    private readonly MinMaxCurve _y;
    private readonly float _yMultiplier;
    private readonly MinMaxCurve _z;
    private readonly float _zMultiplier;
}
