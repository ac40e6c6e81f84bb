namespace Engine.Ui;

/// <summary>
/// An element at a place among the items of a list, or from one place to another, which scrolls with them:
/// <c>&lt;above&gt;&lt;Image is="ListMark" place="{Progress}"/&gt;&lt;/above&gt;</c>.
/// </summary>
public sealed partial class ListMark : ListPart
{
    [Bind] public partial float Place { get; set; }

    /// <summary>The start, if the element reaches from there to <see cref="Place"/>; otherwise null.</summary>
    [Bind] public partial float? From { get; set; }

    protected override void OnEnable() => Follow();

    /// <summary>Updates the place in every frame, because rows can be added, removed and resized at any time.</summary>
    protected override void LateUpdate() => Follow();

    partial void OnPlaceChanged() => Follow();
    partial void OnFromChanged() => Follow();

    private void Follow()
    {
        var end = List.FindMark(Place);
        if (From is { } from)
        {
            var start = List.FindMark(from);
            Put((start + end) / 2, end - start, isMiddle: true);
            return;
        }

        Put(end, RectTransform.SizeDelta[(int)List.Scroller.ScrollDirection], isMiddle: false);
    }
}
