using System.Numerics;

namespace Engine.Animation;

/// <summary>A change from one value to another along a curve over the clip's length.</summary>
public sealed partial class PropertyClip : TimelineClip
{
    [Field] public Vector3 From { get; set; }
    [Field] public Vector3 To { get; set; } = Vector3.One;
    [Field] private AnimationCurve _curve = AnimationCurve.EaseInOut(0, 0, 1, 1);

    public Vector3 Value => From + (To - From) * _curve.Evaluate(Duration <= 0 ? 1 : LocalTime / Duration);
}
