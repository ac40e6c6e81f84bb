namespace Engine.Ui;

/// <summary>
/// A heading for some items of a list. It stays in the middle of the window while its items are visible, and fades as it leaves with them:
/// <c>&lt;above&gt;&lt;Group is="ListHeading CanvasGroup" from="{Begin}" place="{End}"/&gt;&lt;/above&gt;</c>.
/// </summary>
public sealed partial class ListHeading : ListPart
{
    private CanvasGroup? _group;

    /// <summary>The minimum distance from both ends of its items.</summary>
    [Field] private float _margin = 80;

    /// <summary>The places among the items where those of the heading start and end.</summary>
    [Bind] public partial float From { get; set; }

    [Bind] public partial float Place { get; set; }

    protected override void LateUpdate()
    {
        var (scroller, axis) = (List.Scroller, (int)List.Scroller.ScrollDirection);
        var (window, length) = (scroller.ScrollRect.Viewport.Size[axis], RectTransform.Size[axis]);

        // A heading that is nearly as long as the window stays in the middle, as it would never be completely visible beside its first item.
        var spare = MathF.Max(window - length, 1);
        var reach = MathF.Min(length / 2 + _margin, spare);
        var (start, end) = (List.FindMark(From) + reach, List.FindMark(Place) - reach);
        var middle = start < end ? Math.Clamp(scroller.ScrollPosition + window / 2, start, end) : (start + end) / 2;
        Put(middle, length, isMiddle: true);
        if (!_group.Exists())
            _group = GetComponent<CanvasGroup>();

        if (!_group.Exists())
            return;

        // Squared below, so that almost nothing of a leaving heading is visible if the list stops there.
        var seen = Math.Clamp(1 - (MathF.Abs(middle - scroller.ScrollPosition - window / 2) - spare / 2) / MathF.Min(length / 2, spare), 0, 1);
        (_group.Alpha, _group.BlocksRaycasts) = (seen * seen, seen > 0.5f);
    }
}
