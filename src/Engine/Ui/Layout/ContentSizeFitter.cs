/*
 * Sets the element's width and height to the minimum or preferred size that the layout system
 * reports, separately for each axis. Changed fields, enabling and disabling only mark the element
 * for layout; the size itself changes when the layout calls back.
 */
namespace Engine.Ui;

/// <summary>Gives its element the size that its content needs.</summary>
public sealed partial class ContentSizeFitter : UiBehaviour, ILayoutController
{
    [Field] public partial FitMode HorizontalFit { get; set; }
    [Field] public partial FitMode VerticalFit { get; set; }

    public bool IsForItself => true;

    public void ApplyLayout(Axis axis)
    {
        var mode = axis == Axis.Horizontal ? HorizontalFit : VerticalFit;
        if (mode == FitMode.Unconstrained)
            return;

        var size = LayoutSystem.SizeOf(RectTransform, axis);
        RectTransform.SetSize(axis, mode == FitMode.MinSize ? size.Min : size.Preferred);
    }

    private void OnFieldChanged() => LayoutSystem.Mark(RectTransform);
    protected override void OnEnable() => LayoutSystem.Mark(RectTransform);
    protected override void OnDisable() => LayoutSystem.Mark(RectTransform);
}
