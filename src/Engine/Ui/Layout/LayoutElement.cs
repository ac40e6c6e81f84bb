namespace Engine.Ui;

/// <summary>Says by hand how much room an element wants; negative numbers leave it to the others.</summary>
public sealed partial class LayoutElement : UiBehaviour, ILayoutElement
{
    [Field] private bool _ignoreLayout;
    [Field] private float _minWidth = -1;
    [Field] private float _minHeight = -1;
    [Field] private float _preferredWidth = -1;
    [Field] private float _preferredHeight = -1;
    [Field] private float _flexibleWidth = -1;
    [Field] private float _flexibleHeight = -1;
    [Field] private int _layoutPriority = 1;

    /// <summary>Layout groups leave the element where it is.</summary>
    public bool IgnoreLayout
    {
        get => _ignoreLayout;
        set => Set(ref _ignoreLayout, value);
    }

    public float MinWidth
    {
        get => _minWidth;
        set => Set(ref _minWidth, value);
    }

    public float MinHeight
    {
        get => _minHeight;
        set => Set(ref _minHeight, value);
    }

    public float PreferredWidth
    {
        get => _preferredWidth;
        set => Set(ref _preferredWidth, value);
    }

    public float PreferredHeight
    {
        get => _preferredHeight;
        set => Set(ref _preferredHeight, value);
    }

    public float FlexibleWidth
    {
        get => _flexibleWidth;
        set => Set(ref _flexibleWidth, value);
    }

    public float FlexibleHeight
    {
        get => _flexibleHeight;
        set => Set(ref _flexibleHeight, value);
    }

    public int LayoutPriority
    {
        get => _layoutPriority;
        set => Set(ref _layoutPriority, value);
    }

    public LayoutSize GetLayoutSize(Axis axis) => axis == Axis.Horizontal
        ? new LayoutSize(_minWidth, _preferredWidth, _flexibleWidth)
        : new LayoutSize(_minHeight, _preferredHeight, _flexibleHeight);

    protected override void OnEnable() => LayoutSystem.Mark(RectTransform);
    protected override void OnDisable() => LayoutSystem.Mark(RectTransform);

    private void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;

        field = value;
        LayoutSystem.Mark(RectTransform);
    }
}
