namespace Engine.Ui;

/// <summary>Says by hand how much room an element wants; negative numbers leave it to the others.</summary>
public sealed partial class LayoutElement : UiBehaviour, ILayoutElement
{
    /// <summary>Layout groups leave the element where it is.</summary>
    [Field] public partial bool IgnoreLayout { get; set; }
    [Field] public partial float MinWidth { get; set; } = -1;
    [Field] public partial float MinHeight { get; set; } = -1;
    [Field] public partial float PreferredWidth { get; set; } = -1;
    [Field] public partial float PreferredHeight { get; set; } = -1;
    [Field] public partial float FlexibleWidth { get; set; } = -1;
    [Field] public partial float FlexibleHeight { get; set; } = -1;
    [Field] public partial int LayoutPriority { get; set; } = 1;

    public LayoutSize GetLayoutSize(Axis axis) => axis == Axis.Horizontal
        ? new LayoutSize(MinWidth, PreferredWidth, FlexibleWidth)
        : new LayoutSize(MinHeight, PreferredHeight, FlexibleHeight);

    protected override void OnEnable() => LayoutSystem.Mark(RectTransform);
    protected override void OnDisable() => LayoutSystem.Mark(RectTransform);

    private void OnFieldChanged() => LayoutSystem.Mark(RectTransform);
}
