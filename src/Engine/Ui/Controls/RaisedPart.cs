using System.Numerics;

namespace Engine.Ui;

/// <summary>Lets a part of a control, such as an open list, be drawn above the elements that follow the control.</summary>
public sealed class RaisedPart(UiBehaviour control, RectTransform part)
{
    private (Anchor Anchor, Vector2 Size, Vector2 Position)? _home;
    private Vector3 _offset;

    /// <summary>Moves the part to the top level of the canvas; its position on the screen stays.</summary>
    public void Raise()
    {
        var canvas = control.GetComponentInParent<Canvas>();
        if (_home != null || !canvas.Exists())
            return;

        _home = (part.Anchor, part.SizeDelta, part.AnchoredPosition);
        _offset = control.Transform.InverseTransformPoint(part.Position);
        var size = part.Size;
        part.SetParent(canvas.Transform);
        part.AnchorMin = part.AnchorMax = new Vector2(0.5f);
        part.SizeDelta = size;
        Follow();
    }

    /// <summary>Moves the part with its control, for example when the window's size changes.</summary>
    public void Follow()
    {
        if (_home != null)
            part.Position = control.Transform.TransformPoint(_offset);
    }

    public void Lower()
    {
        if (_home is not { } home)
            return;

        _home = null;
        part.SetParent(control.Transform, keepWorldPose: false);
        (part.Anchor, part.SizeDelta, part.AnchoredPosition) = home;
    }
}
