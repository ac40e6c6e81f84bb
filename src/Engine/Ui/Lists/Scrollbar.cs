using System.Numerics;

namespace Engine.Ui;

/// <summary>Shows which part of a scroll view's content is visible.</summary>
public sealed partial class Scrollbar : UiBehaviour
{
    [Field] private RectTransform? _handle;
    [Field] private Axis _direction = Axis.Vertical;

    /// <summary>Sets the position of the handle, from 0 to 1, and the share of the bar that it covers.</summary>
    public void Show(float position, float share)
    {
        if (!_handle.Exists())
            return;

        var start = Math.Clamp(position, 0, 1) * (1 - share);
        var (min, max) = (Vector2.Zero, Vector2.One);
        min[(int)_direction] = start;
        max[(int)_direction] = start + share;
        (_handle.AnchorMin, _handle.AnchorMax) = (min, max);
    }
}
