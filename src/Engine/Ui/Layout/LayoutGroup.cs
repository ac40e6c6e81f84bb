namespace Engine.Ui;

/// <summary>The base class of components that arrange the children of their element.</summary>
public abstract partial class LayoutGroup : UiBehaviour, ILayoutElement, ILayoutController, IShapeObserver
{
    [Field] public partial Padding Padding { get; set; }
    [Field] public partial LayoutAlignment ChildAlignment { get; set; }

    private readonly LayoutSize[] _sizes = new LayoutSize[2];

    /// <summary>The children that are arranged, in their order.</summary>
    protected List<RectTransform> Placed { get; } = [];

    public void CalculateLayout(Axis axis)
    {
        if (axis == Axis.Horizontal)
            FindPlaced();

        _sizes[(int)axis] = Measure(axis);
    }

    public LayoutSize GetLayoutSize(Axis axis) => _sizes[(int)axis];

    public abstract void ApplyLayout(Axis axis);

    public void OnShapeChanged() => LayoutSystem.Mark(RectTransform);

    protected abstract LayoutSize Measure(Axis axis);

    protected override void OnEnable() => LayoutSystem.Mark(RectTransform);
    protected override void OnDisable() => LayoutSystem.Mark(RectTransform);

    private protected void OnFieldChanged() => LayoutSystem.Mark(RectTransform);

    /// <summary>The alignment along an axis: 0 for left or top, 0.5 for the centre, 1 for right or bottom.</summary>
    protected float AlignmentOf(Axis axis) =>
        (axis == Axis.Horizontal ? (int)ChildAlignment % 3 : (int)ChildAlignment / 3) * 0.5f;

    /// <summary>The distance of the first child from the left or the top, if all children together need the given room.</summary>
    protected float StartOf(Axis axis, float needed)
    {
        var spare = RectTransform.Size[(int)axis] - needed - Padding.Sum(axis);
        return Padding.Start(axis) + spare * AlignmentOf(axis);
    }

    /// <summary>Places a child at a distance from the left or the top edge.</summary>
    protected static void Put(RectTransform child, Axis axis, float distance, float size, float scale = 1)
    {
        var pivot = child.Pivot[(int)axis];
        if (axis == Axis.Horizontal)
            child.SetPlace(axis, 0, distance + size * pivot * scale, size);
        else
            child.SetPlace(axis, 1, -distance - size * (1 - pivot) * scale, size);
    }

    private void FindPlaced()
    {
        Placed.Clear();
        var own = RectTransform;
        for (var i = 0; i < own.ChildCount; i++)
        {
            if (own.GetChild(i) is RectTransform child && child.SceneObject.ActiveSelf && !IsIgnored(child))
                Placed.Add(child);
        }
    }

    private static bool IsIgnored(RectTransform child)
    {
        var components = child.SceneObject.Components;
        for (var i = 1; i < components.Count; i++)
        {
            if (components[i] is LayoutElement { IgnoreLayout: true, Enabled: true })
                return true;
        }

        return false;
    }
}
