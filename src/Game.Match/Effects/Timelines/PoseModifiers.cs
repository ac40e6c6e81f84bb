using System.Numerics;
using Engine.Particles;

namespace Game.Match.Effects;

/// <summary>Moves its object along curves, with random variation if the curves have a range.</summary>
public sealed partial class GTMAddPosition : GTMModifier
{
    [Field] private MinMaxCurve _x;
    [Field] private MinMaxCurve _y;
    [Field] private MinMaxCurve _z;

    /// <summary>World units for each unit of the curves.</summary>
    [Field] private Vector3 _add = Vector3.One;

    private float _blend;

    protected override void Start()
    {
        base.Start();
        _blend = Perlin.Noise(Transform.Position.Length(), GetComponent<ParticleSystem>() is { } effect ? effect.RandomSeed : 0);
    }

    protected override void Apply(GTMMain timeline, float progress) =>
        Transform.LocalPosition = timeline.RestPosition
            + _add * new Vector3(_x.Evaluate(progress, _blend), _y.Evaluate(progress, _blend), _z.Evaluate(progress, _blend));
}

/// <summary>Rotates its object around its own axes. The curves give degrees per frame.</summary>
public sealed partial class GTMRotation : GTMModifier
{
    [Field] private MinMaxCurve _angularX;
    [Field] private MinMaxCurve _angularY;
    [Field] private MinMaxCurve _angularZ;

    protected override void Apply(GTMMain timeline, float progress)
    {
        if (progress > 0)
            Transform.LocalRotation *= Rotation.FromEuler(_angularX.Evaluate(progress), _angularY.Evaluate(progress), _angularZ.Evaluate(progress));
    }
}

/// <summary>Animates the scale of its object.</summary>
public sealed partial class GTMScaleLerpCurve : GTMModifier
{
    [Field] private AnimationCurve _x = AnimationCurve.One;
    [Field] private AnimationCurve _y = AnimationCurve.One;
    [Field] private AnimationCurve _z = AnimationCurve.One;
    [Field] private float _multiplier = 1;

    protected override void Apply(GTMMain timeline, float progress) =>
        Transform.LocalScale = timeline.RestScale * _multiplier * new Vector3(_x.Evaluate(progress), _y.Evaluate(progress), _z.Evaluate(progress));
}

/// <summary>Moves its object to a target.</summary>
public sealed partial class GTMTargetPosition : GTMModifier
{
    [Field] private AnimationCurve _lerpCurve = AnimationCurve.Rising;
    [Field] public Transform? Target { get; set; }
    [Field] private Vector3 _offset;

    protected override void Apply(GTMMain timeline, float progress)
    {
        if (Target.Exists())
            Transform.Position = timeline.RestPosition + (Target.Position + _offset - timeline.RestPosition) * _lerpCurve.Evaluate(progress);
    }
}
