/*
 * Holds one velocity over lifetime configuration in read-only fields: linear, orbital and offset
 * curves for each axis, and single curves for radial speed and the speed modifier. Every curve has
 * its own multiplier beside it, so a new curve needs both fields.
 */
using Engine.Particles;

namespace Game.Match.Effects;

/// <summary>Remembers the settings of a particle system's velocity over lifetime module.</summary>
[Snapshot(typeof(VelocityOverLifetimeModule))]
public readonly partial struct VelocityOverLifetimeModuleModel
{
    private readonly bool _enabled;
    private readonly MinMaxCurve _orbitalOffsetX;
    private readonly float _orbitalOffsetXMultiplier;
    private readonly MinMaxCurve _orbitalOffsetY;
    private readonly float _orbitalOffsetYMultiplier;
    private readonly MinMaxCurve _orbitalOffsetZ;
    private readonly float _orbitalOffsetZMultiplier;
    private readonly MinMaxCurve _orbitalX;
    private readonly float _orbitalXMultiplier;
    private readonly MinMaxCurve _orbitalY;
    private readonly float _orbitalYMultiplier;
    private readonly MinMaxCurve _orbitalZ;
    private readonly float _orbitalZMultiplier;
    private readonly MinMaxCurve _radial;
    private readonly float _radialMultiplier;
    /// <summary>
    /// One space is stored for the whole configuration, not one for each axis or group of curves.
    /// </summary>
    private readonly SimulationSpace _space;
    private readonly MinMaxCurve _speedModifier;
    /// <summary>
    /// A default value of this struct holds 0 here, not 1.
    /// </summary>
    private readonly float _speedModifierMultiplier;
    private readonly MinMaxCurve _x;
    private readonly float _xMultiplier;
    private readonly MinMaxCurve _y;
    private readonly float _yMultiplier;
    private readonly MinMaxCurve _z;
    private readonly float _zMultiplier;
}
