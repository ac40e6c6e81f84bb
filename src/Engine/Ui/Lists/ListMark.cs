namespace Engine.Ui;

/// <summary>Stands at a place among the items of a list, or reaches from one to another, and scrolls with them: <c>&lt;above&gt;&lt;Image is="ListMark" place="{Progress}"/&gt;&lt;/above&gt;</c>.</summary>
public sealed partial class ListMark : ListPart
{
    [Bind] public partial float Place { get; set; }

    /// <summary>Where it begins, if it reaches from there to its place.</summary>
    [Bind] public partial float? From { get; set; }

    protected override void OnEnable() => Follow();

    /// <summary>Rows can come, go and grow at any time.</summary>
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
