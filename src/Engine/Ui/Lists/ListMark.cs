namespace Engine.Ui;

/// <summary>Stands at a place among the items of a list, or reaches from one to another, and scrolls with them: <c>&lt;above&gt;&lt;Image is="ListMark" place="{Progress}"/&gt;&lt;/above&gt;</c>.</summary>
/// <remarks>Places are those of <see cref="List.FindMark"/>.</remarks>
public sealed partial class ListMark : UiBehaviour
{
    private List? _list;

    [Bind] public partial float Place { get; set; }

    /// <summary>Where it begins, if it reaches from there to its place.</summary>
    [Bind] public partial float? From { get; set; }

    private List List => _list.Exists() ? _list : _list = GetComponentInParent<List>() ?? throw new InvalidOperationException($"{SceneObject.Name} is in no list.");

    protected override void OnEnable() => Follow();

    /// <summary>Rows can come, go and grow at any time.</summary>
    protected override void LateUpdate() => Follow();

    partial void OnPlaceChanged() => Follow();
    partial void OnFromChanged() => Follow();

    private void Follow()
    {
        var axis = List.Scroller.ScrollDirection;
        var (start, end) = (List.FindMark(From ?? Place), List.FindMark(Place));
        var length = From == null ? RectTransform.SizeDelta[(int)axis] : end - start;
        var middle = (start + end) / 2 + (RectTransform.Pivot[(int)axis] - 0.5f) * (From == null ? 0 : length);
        if (axis == Axis.Vertical)
            RectTransform.SetPlace(axis, 1, -middle, length);
        else
            RectTransform.SetPlace(axis, 0, middle, length);
    }
}
