namespace Engine.Ui;

/// <summary>Stays in the middle of a list's window for as long as the items are there that it belongs to, and pales as it leaves with them: <c>&lt;above&gt;&lt;Group is="ListHeading CanvasGroup" from="{Begin}" place="{End}"/&gt;&lt;/above&gt;</c>.</summary>
public sealed partial class ListHeading : ListPart
{
    private CanvasGroup? _group;

    /// <summary>The room that is left at both ends.</summary>
    [Field] private float _margin = 80;

    /// <summary>Where its items begin and end.</summary>
    [Bind] public partial float From { get; set; }

    [Bind] public partial float Place { get; set; }

    protected override void LateUpdate()
    {
        var (scroller, axis) = (List.Scroller, (int)List.Scroller.ScrollDirection);
        var (window, length) = (scroller.ScrollRect.Viewport.Size[axis], RectTransform.Size[axis]);
        var (start, end) = (List.FindMark(From) + length / 2 + _margin, List.FindMark(Place) - length / 2 - _margin);
        var middle = start < end ? Math.Clamp(scroller.ScrollPosition + window / 2, start, end) : (start + end) / 2;
        Put(middle, length, isMiddle: true);
        if (!_group.Exists())
            _group = GetComponent<CanvasGroup>();

        if (!_group.Exists())
            return;

        // A list that rests while a heading leaves should not keep a shadow of it.
        var seen = Math.Clamp(1 - (MathF.Abs(middle - scroller.ScrollPosition - window / 2) - (window - length) / 2) / (length / 2), 0, 1);
        _group.Alpha = seen * seen;
    }
}
