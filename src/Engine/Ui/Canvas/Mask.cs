namespace Engine.Ui;

/// <summary>Clips everything below its element to its rectangle, both for drawing and for pointers.</summary>
/// <remarks>
/// With an image on the same element, content is also clipped to the outline of the picture, or to the round corners of a plain image
/// or panel. The image itself may be transparent. If several outlines surround an element, only the innermost applies.
/// </remarks>
public sealed partial class Mask : UiBehaviour
{
    /// <summary>Space inside the edges that is clipped too; with negative values, content may extend beyond the edges.</summary>
    [Field] public Padding Padding { get; set; }

    /// <summary>The visible area, in the element's local space.</summary>
    public Rect VisibleRect
    {
        get
        {
            var rect = RectTransform.Rect;
            return new Rect(
                rect.X + Padding.Left, rect.Y + Padding.Bottom,
                MathF.Max(0, rect.Width - Padding.Sum(Axis.Horizontal)), MathF.Max(0, rect.Height - Padding.Sum(Axis.Vertical)));
        }
    }

    protected override void OnEnable() => RectTransform.TellCanvas();
    protected override void OnDisable() => RectTransform.TellCanvas();
}
