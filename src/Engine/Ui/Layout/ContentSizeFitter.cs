namespace Engine.Ui;

/// <summary>Gives its element the size that the content wants.</summary>
public sealed partial class ContentSizeFitter : UiBehaviour, ILayoutController
{
    [Field] private FitMode _horizontalFit;
    [Field] private FitMode _verticalFit;

    public FitMode HorizontalFit
    {
        get => _horizontalFit;
        set
        {
            _horizontalFit = value;
            LayoutSystem.Mark(RectTransform);
        }
    }

    public FitMode VerticalFit
    {
        get => _verticalFit;
        set
        {
            _verticalFit = value;
            LayoutSystem.Mark(RectTransform);
        }
    }

    public bool IsForItself => true;

    public void ApplyLayout(Axis axis)
    {
        var mode = axis == Axis.Horizontal ? HorizontalFit : VerticalFit;
        if (mode == FitMode.Unconstrained)
            return;

        var size = LayoutSystem.SizeOf(RectTransform, axis);
        RectTransform.SetSize(axis, mode == FitMode.MinSize ? size.Min : size.Preferred);
    }

    protected override void OnEnable() => LayoutSystem.Mark(RectTransform);
    protected override void OnDisable() => LayoutSystem.Mark(RectTransform);
}
