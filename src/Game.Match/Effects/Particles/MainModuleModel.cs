/*
 * Carries the main settings from one particle system to another, and can scale the simulation
 * speed on the way. ParticleSystemModel calls the PopulateModule overload with a factor, which
 * first writes the stored settings through the overload without one and then replaces the speed.
 * The struct itself keeps the unscaled speed, so one model can serve targets with different
 * factors.
 */
using System.Numerics;
using Engine.Particles;

namespace Game.Match.Effects;

/// <summary>Remembers the settings of a particle system's main module.</summary>
[Snapshot(typeof(MainModule))]
public readonly partial struct MainModuleModel
{
    private readonly ParticleCulling _cullingMode;
    /// <summary>
    /// Can be null, if no custom space is set.
    /// </summary>
    private readonly Transform? _customSimulationSpace;
    private readonly float _duration;
    private readonly EmitterVelocityMode _emitterVelocityMode;
    private readonly float _flipRotation;
    private readonly MinMaxCurve _gravityModifier;
    private readonly float _gravityModifierMultiplier;
    private readonly bool _loop;
    private readonly int _maxParticles;
    private readonly bool _playOnAwake;
    private readonly bool _prewarm;
    private readonly Vector2 _ringBufferLoopRange;
    private readonly RingBufferMode _ringBufferMode;
    private readonly ParticleScalingMode _scalingMode;
    private readonly SimulationSpace _simulationSpace;
    /// <summary>
    /// Base for the factor in PopulateModule. It is not changed by scaling.
    /// </summary>
    private readonly float _simulationSpeed;
    private readonly MinMaxGradient _startColor;
    private readonly MinMaxCurve _startDelay;
    private readonly float _startDelayMultiplier;
    private readonly MinMaxCurve _startLifetime;
    private readonly float _startLifetimeMultiplier;
    private readonly MinMaxCurve _startRotation;
    private readonly bool _startRotation3D;
    private readonly float _startRotationMultiplier;
    private readonly MinMaxCurve _startRotationX;
    private readonly MinMaxCurve _startRotationY;
    private readonly float _startRotationYMultiplier;
    private readonly MinMaxCurve _startRotationZ;
    private readonly float _startRotationZMultiplier;
    private readonly MinMaxCurve _startSize;
    private readonly bool _startSize3D;
    private readonly float _startSizeMultiplier;
    private readonly float _startSizeXMultiplier;
    private readonly MinMaxCurve _startSizeY;
    private readonly float _startSizeYMultiplier;
    private readonly MinMaxCurve _startSizeZ;
    private readonly float _startSizeZMultiplier;
    private readonly MinMaxCurve _startSpeed;
    private readonly float _startSpeedMultiplier;
    private readonly ParticleStopAction _stopAction;
    private readonly bool _useUnscaledTime;

    /// <summary>
    /// Restores the settings with a different simulation speed, for an effect
    /// that has to last longer or shorter. A factor of NaN changes nothing.
    /// </summary>
    public void PopulateModule(MainModule target, float simulationSpeedFactor)
    {
        // Has to come first, because it writes the unscaled speed and would undo the scaling
        // below.
        PopulateModule(target);
        // Multiplies the stored speed, not that of the target, so repeated calls do not add up. A
        // stored speed of 2 and a factor of 0.5 give 1, and the effect takes twice as long. NaN
        // needs this test because it is not equal even to itself.
        if (!float.IsNaN(simulationSpeedFactor))
            target.SimulationSpeed = _simulationSpeed * simulationSpeedFactor;
    }
}
