using System.Numerics;
using Engine.Particles;

namespace Game.Platform.Tweens;

/// <summary>The edge of the canvas from which an element enters.</summary>
public enum SwipeFrom
{
    Top,
    Bottom,
    Right,
    Left,
}

/// <summary>How the colour of an effect is combined with that of the element.</summary>
public enum BlendMode
{
    Switch,
    Mix,
    Add,
    Multiply,
    AlphaOnly,
}

/// <summary>The properties of an element that an animation changes, and their curves.</summary>
public sealed partial class UITween_Effect : DataAsset
{
    [Field] public bool Swipe { get; set; }
    [Field] public SwipeFrom SwipeFrom { get; set; }

    /// <summary>The position over time: 0 is outside the edge, 1 is the rest position.</summary>
    [Field] public MinMaxCurve SwipeCurve { get; set; }

    [Field] public bool Move { get; set; }
    [Field] public Vector3 OffSetPosition { get; set; }
    [Field] public bool XYMove { get; set; }
    [Field] public MinMaxCurve MoveCurve_X { get; set; }
    [Field] public MinMaxCurve MoveCurve_Y { get; set; }

    [Field] public bool Scale { get; set; }
    [Field] public float ScaleMultiplier { get; set; } = 1;
    [Field] public bool XYScale { get; set; }
    [Field] public MinMaxCurve ScaleCurve_X { get; set; }
    [Field] public MinMaxCurve ScaleCurve_Y { get; set; }

    [Field] public bool Rotate { get; set; }
    [Field] public Vector3 EulerAngles { get; set; }
    [Field] public bool XYZRotation { get; set; }
    [Field] public MinMaxCurve RotationCurve_X { get; set; }
    [Field] public MinMaxCurve RotationCurve_Y { get; set; }
    [Field] public MinMaxCurve RotationCurve_Z { get; set; }

    [Field] public bool MoveTowards { get; set; }
    [Field] public MinMaxCurve OffsetMoveTowardsCurve_X { get; set; }
    [Field] public MinMaxCurve OffsetMoveTowardsCurve_Y { get; set; }
    [Field] public bool XYMoveTowards { get; set; }
    [Field] public MinMaxCurve MoveTowardsCurve_X { get; set; }
    [Field] public MinMaxCurve MoveTowardsCurve_Y { get; set; }

    [Field] public bool Recolor { get; set; }
    [Field] public MinMaxGradient RecolorGradient { get; set; }
    [Field] public BlendMode RecolorBlend { get; set; }

    [Field] public bool CanvasAlpha { get; set; }
    [Field] public MinMaxCurve CanvasAlphaCurve { get; set; }

    /// <summary>Returns a copy of the effect with another swipe curve. The asset stays unchanged.</summary>
    public UITween_Effect WithSwipeCurve(MinMaxCurve curve)
    {
        var copy = new UITween_Effect();
        copy.CopyFields(this, new CopyContext());
        copy.SwipeCurve = curve;
        return copy;
    }
}
