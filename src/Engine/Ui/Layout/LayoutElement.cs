/*
 * Hands the field values for the requested axis to LayoutSystem.SizeOf, which merges them with
 * those of the element's other components; enabling, disabling and OnFieldChanged mark the element
 * for a new layout.
 */
namespace Engine.Ui;

/// <summary>Sets the room that an element needs; for negative numbers, other components decide.</summary>
public sealed partial class LayoutElement : UiBehaviour, ILayoutElement
{
    /// <summary>Whether layout groups ignore the element.</summary>
    [Field] public partial bool IgnoreLayout { get; set; }
    [Field] public partial float MinWidth { get; set; } = -1;
    [Field] public partial float MinHeight { get; set; } = -1;
    [Field] public partial float PreferredWidth { get; set; } = -1;
    [Field] public partial float PreferredHeight { get; set; } = -1;
    [Field] public partial float FlexibleWidth { get; set; } = -1;
    [Field] public partial float FlexibleHeight { get; set; } = -1;
    /// <summary>
    /// The default of 1 outranks the 0 of ILayoutElement, so a number from 0 up replaces what a
    /// layout group on the same element measured, even if it is smaller.
    /// </summary>
    [Field] public partial int LayoutPriority { get; set; } = 1;

    public LayoutSize GetLayoutSize(Axis axis) => axis == Axis.Horizontal
        ? new LayoutSize(MinWidth, PreferredWidth, FlexibleWidth)
        : new LayoutSize(MinHeight, PreferredHeight, FlexibleHeight);

    protected override void OnEnable() => LayoutSystem.Mark(RectTransform);
    protected override void OnDisable() => LayoutSystem.Mark(RectTransform);

    private void OnFieldChanged() => LayoutSystem.Mark(RectTransform);
}
