using System.Numerics;

namespace Engine.Animation;

/// <summary>A change from one value to another along a curve over the clip's length.</summary>
public sealed partial class PropertyClip : TimelineClip
{
    [Field] private Vector3 _from;
    [Field] private Vector3 _to = Vector3.One;
    [Field] private AnimationCurve _curve = AnimationCurve.EaseInOut(0, 0, 1, 1);

    public Vector3 From
    {
        get => _from;
        init => _from = value;
    }

    public Vector3 To
    {
        get => _to;
        init => _to = value;
    }

    public Vector3 Value => _from + (_to - _from) * _curve.Evaluate(Duration <= 0 ? 1 : LocalTime / Duration);
}
