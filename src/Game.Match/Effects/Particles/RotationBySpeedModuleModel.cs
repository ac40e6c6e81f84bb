/*
 * Holds one rotation by speed configuration in read-only fields, with a curve and a separate
 * multiplier for each of three axes, so a changed setting needs a new value.
 */
using System.Numerics;
using Engine.Particles;

namespace Game.Match.Effects;

/// <summary>Remembers the settings of a particle system's rotation by speed module.</summary>
[Snapshot(typeof(RotationBySpeedModule))]
public readonly partial struct RotationBySpeedModuleModel
{
    private readonly bool _enabled;
    private readonly Vector2 _range;
    private readonly bool _separateAxes;
    private readonly MinMaxCurve _x;
    private readonly float _xMultiplier;
    private readonly MinMaxCurve _y;
    private readonly float _yMultiplier;
    private readonly MinMaxCurve _z;
    private readonly float _zMultiplier;
}
