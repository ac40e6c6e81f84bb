namespace Engine.Ui;

/// <summary>Cuts everything below its element off at the edges of its rectangle, for the eye and for pointers.</summary>
/// <remarks>
/// With an image beside it, what shows also ends at the outline of the picture, or at the round corners of a plain image or
/// panel. The image itself may be transparent. Of several outlines around an element the innermost counts.
/// </remarks>
public sealed partial class Mask : UiBehaviour
{
    /// <summary>Room inside the edges that is cut off too; negative values let content stick out.</summary>
    [Field] public Padding Padding { get; set; }

    /// <summary>What stays visible, in the element's own space.</summary>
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
