/*
 * Carries the speed limit and drag settings from one particle system to another as a part of
 * ParticleSystemModel. The limit is held both as a single curve and as one curve for each axis,
 * each with its own multiplier.
 */
using Engine.Particles;

namespace Game.Match.Effects;

/// <summary>Remembers the settings of a particle system's limit velocity over lifetime module.</summary>
[Snapshot(typeof(LimitVelocityOverLifetimeModule))]
public readonly partial struct LimitVelocityOverLifetimeModuleModel
{
    private readonly float _dampen;
    private readonly MinMaxCurve _drag;
    private readonly float _dragMultiplier;
    private readonly bool _enabled;
    private readonly MinMaxCurve _limit;
    private readonly float _limitMultiplier;
    private readonly MinMaxCurve _limitX;
    private readonly float _limitXMultiplier;
    private readonly MinMaxCurve _limitY;
    private readonly float _limitYMultiplier;
    private readonly MinMaxCurve _limitZ;
    private readonly float _limitZMultiplier;
    private readonly bool _multiplyDragByParticleSize;
    private readonly bool _multiplyDragByParticleVelocity;
    /// <summary>
    /// Has to travel with the limits, since both the single limit and those of the axes are stored
    /// whatever its value.
    /// </summary>
    private readonly bool _separateAxes;
    private readonly SimulationSpace _space;
}
