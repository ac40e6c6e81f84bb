using System.Numerics;

namespace Engine.Ui;

/// <summary>A virtualised list with one element for each item, in one or more columns.</summary>
/// <remarks>
/// Across the columns, an element keeps its width, or fills its column if its anchors span it. Along the list, an element with a
/// <see cref="ContentSizeFitter"/> is as long as its content.
/// </remarks>
[Widget]
public sealed partial class List : ItemsView, ICellSource, IShapeObserver
{
    private const float SecondsPerLine = 0.15f;
    private const float ShortestJump = 0.4f;
    private const float LongestJump = 1.5f;
    private const float SecondsToReveal = 0.2f;

    [Field] private int _columns = 1;

    /// <summary>Whether elements that are narrower than their column are scaled up, together with the space around them.</summary>
    [Field] private bool _grows;

    /// <summary>
    /// Whether the first visible item stays in place when items are inserted before it, even if the player has not scrolled yet.
    /// </summary>
    [Field] public bool HoldsFirst { get; set; }

    /// <summary>The space between elements.</summary>
    [Field] public Vector2 Spacing { get; private set; }

    /// <summary>
    /// Raised with the index of the item in the middle of the window whenever that changes; in a line of several items, the index of the
    /// first.
    /// </summary>
    [Field] public ObjectEvent<int> OnMiddleChanged { get; private set; } = new();

    /// <summary>The position in the window that counts as its middle, from 0 at the start to 1 at the end.</summary>
    [Field] private float _middleAt = 0.5f;

    /// <summary>Raised when the list shows other items, before it is drawn.</summary>
    public event Action? Shown;

    /// <summary>The index of the item to which the list scrolls whenever this value changes. In between, the player scrolls freely.</summary>
    [Bind] public partial int? Focus { get; set; }

    /// <summary>
    /// The items of the lines. While the list is closed, <see cref="ItemsView.Items"/> can already be others, which it reads when it opens.
    /// </summary>
    private readonly List<object?> _listed = [];

    private readonly List<ListLine> _lines = [];
    private readonly List<ListLine> _before = [];
    private ListRow?[] _templates = [];
    private float _breadth;

    /// <summary>The original padding, before it was scaled up with the elements; null until then.</summary>
    private Padding? _padding;

    private int _middle = -1;
    private int? _focus;

    /// <summary>The number of columns; 0 for as many as fit.</summary>
    public int Columns
    {
        get => _columns;
        set
        {
            _columns = value;
            Show();
        }
    }

    public RecyclingScroller Scroller => field.Exists() ? field : field = GetComponent<RecyclingScroller>()!;

    /// <summary>Scrolls until an item is at the start of the window.</summary>
    /// <param name="seconds">The duration; by default it depends on the distance.</param>
    public void JumpTo(object item, float? seconds = null)
    {
        var line = FindLine(item);
        if (line >= 0)
            Scroller.JumpToDataIndex(line, ease: Ease.OutCubic, duration: seconds ?? Math.Clamp(Math.Abs(line - Scroller.StartDataIndex) * SecondsPerLine, ShortestJump, LongestJump));
    }

    /// <summary>
    /// The distance from the start of the content to a place among the items: 2 is the middle of the third item, 2.5 lies halfway between it
    /// and the next one, and -0.5 is the start of the first.
    /// </summary>
    public float FindMark(float place)
    {
        if (_lines.Count == 0)
            return 0;

        var last = _listed.Count - 1;
        var before = Math.Clamp((int)MathF.Floor(place), 0, last);
        var (start, end) = Scroller.GetCellEdges(LineOf(before));
        var middle = (start + end) / 2;
        if (place < 0 || before == last)
            return middle + (place - before) * (end - start);

        var (nextStart, nextEnd) = Scroller.GetCellEdges(LineOf(before + 1));
        return float.Lerp(middle, (nextStart + nextEnd) / 2, place - before);
    }

    /// <summary>The distance from the start of the content to an item; null if the list does not show it.</summary>
    public float? FindPlace(object item)
    {
        var line = FindLine(item);
        return line < 0 ? null : Scroller.GetPositionOf(line);
    }

    /// <summary>Scrolls a point of the world to the middle of the window, as far as the content allows.</summary>
    public void JumpToAPosition(Vector3 point)
    {
        if (!IsActiveAndEnabled)
            return;

        Scroller.JumpToPosition(FindPlace(point) - Scroller.ScrollRect.Viewport.Size[(int)Scroller.ScrollDirection] / 2, Ease.OutExpo, ShortestJump);
    }

    /// <summary>Scrolls just far enough to show a whole element.</summary>
    /// <param name="room">The space that remains between the element and the edge of the window.</param>
    /// <param name="seen">Called when the element is visible; at once if it already is.</param>
    public void Reveal(RectTransform element, float room, Action seen)
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        element.GetWorldCorners(corners);
        var (start, end) = Scroller.ScrollDirection == Axis.Vertical ? (FindPlace(corners[1]), FindPlace(corners[0])) : (FindPlace(corners[0]), FindPlace(corners[3]));
        var (position, window) = (Scroller.ScrollPosition, Scroller.ScrollRect.Viewport.Size[(int)Scroller.ScrollDirection]);
        if (start < position)
            Scroller.JumpToPosition(start - room, duration: SecondsToReveal, completed: seen);
        else if (end > position + window)
            Scroller.JumpToPosition(end + room - window, duration: SecondsToReveal, completed: seen);
        else
            seen();
    }

    /// <summary>The distance from the start of the content to a point of the world.</summary>
    private float FindPlace(Vector3 point)
    {
        var place = Scroller.Content.InverseTransformPoint(point) - new Vector3(Scroller.Content.Rect.X, Scroller.Content.Rect.Max.Y, 0);
        return Scroller.ScrollDirection == Axis.Vertical ? -place.Y : place.X;
    }

    public void OnShapeChanged()
    {
        if (_lines.Count > 0 && Breadth() != _breadth)
            Show();
    }

    protected override void Show()
    {
        if (!IsActiveAndEnabled)
            return;

        var hasOtherRoom = Breadth() != _breadth;
        if (hasOtherRoom)
            ForgetLengths();

        _breadth = Breadth();
        (var isFirst, Scroller.Spacing) = (_lines.Count == 0, Spacing[(int)Scroller.ScrollDirection]);
        if (_grows)
            GrowRoom();

        _before.Clear();
        _before.AddRange(_lines);
        Arrange();
        if (isFirst)
        {
            Scroller.Source = this;
            if (StaysAtEnd)
                GoToEnd(isSmooth: false);

            BeginAtFocus();
            Enter();
        }
        else if (hasOtherRoom || !_lines.SequenceEqual(_before))
        {
            _hasOtherItems = !hasOtherRoom;
            ShowOthers();
        }
        else
            ShowAgain();

        Shown?.Invoke();
    }

    protected override void OnEnable()
    {
        Runtime.Current.Get<LayoutSystem>().Add(this);
        Show();
    }

    protected override void OnDisable() => Runtime.Current.Get<LayoutSystem>().Remove(this);

    protected override void LateUpdate()
    {
        FollowFocus();
        FollowEnd();
        var line = Scroller.GetDataIndexAt(_middleAt);
        var middle = line < 0 ? -1 : _lines[line].First;
        if (middle == _middle)
            return;

        _middle = middle;
        if (middle >= 0)
            OnMiddleChanged.Invoke(middle);
    }

    partial void OnFocusChanged() => BeginAtFocus();

    /// <summary>Scrolls to the first focus before the list is drawn. The layout may still change, so <see cref="FollowFocus"/> does it again.</summary>
    private void BeginAtFocus()
    {
        if (_focus == null && _lines.Count > 0)
            GoToFocus(0);
    }

    private void FollowFocus()
    {
        if (Focus == _focus || _lines.Count == 0)
            return;

        GoToFocus(_focus == null ? 0 : ShortestJump);
        _focus = Focus;
    }

    private void GoToFocus(float seconds)
    {
        if (Focus is { } place)
            Scroller.JumpToPosition(FindMark(place) - Scroller.ScrollRect.Viewport.Size[(int)Scroller.ScrollDirection] / 2, Ease.OutCubic, seconds);
    }

    int ICellSource.GetNumberOfCells(RecyclingScroller scroller) => _lines.Count;

    float ICellSource.GetCellViewSize(RecyclingScroller scroller, int dataIndex)
    {
        var line = _lines[dataIndex];
        return (line.Length ?? SizeOf(line.Kind)[(int)Scroller.ScrollDirection]) * ScaleOf(line.Kind);
    }

    ScrollerCellView ICellSource.GetCellView(RecyclingScroller scroller, int dataIndex, int cellIndex)
    {
        var line = _lines[dataIndex];
        var template = _templates[line.Kind];
        if (!template.Exists())
        {
            template = SceneObject.CreateTemplate("Row").AddComponent<ListRow>();
            template.AddComponent<RectTransform>();
            _templates[line.Kind] = template;
        }

        var row = (ListRow)scroller.GetCellView(template, _listed[line.First]);
        row.Show(this, line, _listed);
        KeepAbove();
        return row;
    }

    internal Axis Across => Scroller.ScrollDirection == Axis.Vertical ? Axis.Horizontal : Axis.Vertical;

    /// <summary>
    /// The number of columns for a kind of element. Without a fixed number, elements that span the list have a line of their own.
    /// </summary>
    internal int ColumnsOf(int kind)
    {
        if (_columns > 0)
            return _columns;

        var (room, gap) = (_breadth, Spacing[(int)Across]);
        return Spans(kind) ? 1 : Math.Max(1, (int)((room + gap) / (SizeOf(kind)[(int)Across] + gap)));
    }

    /// <summary>The scale of an element: elements that are too wide for their column are scaled down.</summary>
    internal float ScaleOf(int kind)
    {
        if (Spans(kind))
            return 1;

        var (columns, gap) = (ColumnsOf(kind), Spacing[(int)Across]);
        var room = (_breadth - gap * (columns - 1)) / columns;
        if (room <= 0)
            return 1;

        var scale = room / MathF.Max(1, SizeOf(kind)[(int)Across]);
        return _grows ? scale : MathF.Min(1, scale);
    }

    /// <summary>Whether an element takes the whole width of its column.</summary>
    internal bool Spans(int kind)
    {
        var cell = (RectTransform)Cells[kind].Transform;
        return cell.AnchorMin[(int)Across] != cell.AnchorMax[(int)Across];
    }

    /// <summary>Moves the object "above" to the end of the content, so that it is drawn above new rows.</summary>
    private void KeepAbove()
    {
        var content = Scroller.Content;
        for (var i = 0; i < content.ChildCount - 1; i++)
        {
            if (content.GetChild(i) is { SceneObject.Name: "above" } above)
                above.SetAsLastSibling();
        }
    }

    /// <summary>
    /// Scales the space around elements with them. Parts that extend beyond an element would otherwise be cut off, or overlap the next one.
    /// </summary>
    private void GrowRoom()
    {
        var scale = Enumerable.Range(0, Cells.Count).Select(ScaleOf).DefaultIfEmpty(1).Max();
        var padding = _padding ??= Scroller.Padding;
        Scroller.Spacing *= scale;
        Scroller.Padding = Scroller.ScrollDirection == Axis.Horizontal
            ? padding with { Left = padding.Left * scale, Right = padding.Right * scale }
            : padding with { Top = padding.Top * scale, Bottom = padding.Bottom * scale };
    }

    private int LineOf(int item)
    {
        var line = _lines.Count - 1;
        while (line > 0 && _lines[line].First > item)
            line--;

        return line;
    }

    private Vector2 SizeOf(int kind) => ((RectTransform)Cells[kind].Transform).SizeDelta;

    private float Breadth() => Scroller.ScrollRect.Viewport.Size[(int)Across] - Scroller.Padding.Sum(Across);

    /// <summary>Combines consecutive items of one kind into lines.</summary>
    private void Arrange()
    {
        if (_templates.Length != Cells.Count)
            _templates = new ListRow?[Cells.Count];

        _lines.Clear();
        _listed.Clear();
        _listed.AddRange(Items);
        for (var i = 0; i < _listed.Count; i++)
        {
            var kind = Cells.KindOf(_listed[i]);
            if (kind < 0)
                continue;

            float? length = Fits(kind) ? Measure(kind, _listed[i]) : null;
            if (_lines.Count > 0 && _lines[^1] is var last && last.Kind == kind && last.First + last.Count == i && last.Count < ColumnsOf(kind))
                _lines[^1] = last with { Count = last.Count + 1, Length = length > last.Length ? length : last.Length };
            else
                _lines.Add(new ListLine(i, 1, kind, length));
        }
    }

    protected override void Rewind()
    {
        if (_lines.Count > 0)
            Scroller.ReloadData();
    }

    protected override void Enter()
    {
        var index = 0;
        foreach (var cell in Scroller.ActiveCellViews)
            ((ListRow)cell).Enter(ref index);
    }

    /// <summary>Updates the rows. If the player has scrolled, the visible items stay in place while others are added or removed.</summary>
    private void ShowOthers()
    {
        var (position, start) = (Scroller.ScrollPosition, Scroller.Padding.Start(Scroller.ScrollDirection));
        if (position > start || HoldsFirst)
        {
            foreach (var row in Scroller.ActiveCellViews)
            {
                if (row.Shown is not { } item || Scroller.GetPositionOf(row.DataIndex) is var before && before < position || FindLine(item) is var line && line < 0)
                    continue;

                Scroller.ReloadDataAround(line, before);
                return;
            }
        }

        Scroller.ReloadDataWithoutScroll();
    }

    private int FindLine(object item) => _lines.FindIndex(line =>
    {
        for (var i = line.First; i < line.First + line.Count; i++)
        {
            if (Equals(_listed[i], item))
                return true;
        }

        return false;
    });

    private void ShowAgain()
    {
        foreach (var cell in Scroller.ActiveCellViews)
            ((ListRow)cell).Show(this, _lines[cell.DataIndex], _listed);
    }
}

/// <summary>A line of items side by side.</summary>
/// <param name="First">The index of the first item.</param>
/// <param name="Count">The number of items.</param>
/// <param name="Kind">The index of the element that shows them.</param>
/// <param name="Length">The length of the longest element, if lengths depend on the content; otherwise null.</param>
internal readonly record struct ListLine(int First, int Count, int Kind, float? Length);
