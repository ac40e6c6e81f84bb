using System.Numerics;

namespace Engine.Ui;

/// <summary>A virtualised list: it keeps only the cells near its window and reuses them.</summary>
[Widget]
public sealed partial class RecyclingScroller : UiBehaviour, IShapeObserver
{
    [Field] private ScrollRect? _scrollRect;
    [Field] public Axis ScrollDirection { get; private set; } = Axis.Vertical;
    [Field] public Padding Padding { get; set; }

    /// <summary>The space between cells.</summary>
    [Field] public float Spacing { get; set; }

    /// <summary>Whether rows that do not fill the window are centred in it, instead of placed at its start.</summary>
    [Field] public bool CentersFew { get; private set; }

    /// <summary>Offset of the first kept cell from the first visible one; a negative number keeps more cells.</summary>
    [Field] public int RecycleStartOffset { get; set; }

    /// <summary>Offset of the last kept cell from the last visible one; a positive number keeps more cells.</summary>
    [Field] public int RecycleEndOffset { get; set; }

    private readonly List<ScrollerCellView> _active = [];
    private readonly List<ScrollerCellView> _resting = [];
    private readonly List<float> _ends = [];
    private ICellSource? _source;
    private bool _hasRows;
    private float _lastPosition = float.NaN;

    /// <summary>The space before the first row that centres all rows.</summary>
    private float _lead;

    /// <summary>Provides the number, size and content of cells; a new source is shown from its start.</summary>
    public ICellSource? Source
    {
        get => _source;
        set
        {
            _source = value;
            if (!value.Exists())
                ClearAll();
            else
                ReloadData();
        }
    }

    public ScrollRect ScrollRect => _scrollRect.Exists() ? _scrollRect : _scrollRect = GetComponent<ScrollRect>()!;
    public RectTransform Content => ScrollRect.Content!;

    /// <summary>Raised when the list has scrolled: the list, its normalised position, and its position in canvas units.</summary>
    public event Action<RecyclingScroller, Vector2, float>? Scrolled;

    /// <summary>The active cells, first row first.</summary>
    public IReadOnlyList<ScrollerCellView> ActiveCellViews => _active;

    /// <summary>The first and the last visible row, or -1.</summary>
    public int StartDataIndex => _ends.Count == 0 ? -1 : GetCellIndexAt(ScrollPosition);
    public int EndDataIndex => _ends.Count == 0 ? -1 : GetCellIndexAt(ScrollPosition + WindowLength);

    /// <summary>The length of all rows including padding.</summary>
    public float ContentLength => _ends.Count == 0 ? Padding.Sum(ScrollDirection) : _ends[^1] + End;

    /// <summary>How far the list can scroll.</summary>
    public float ScrollSize => MathF.Max(0, ContentLength - WindowLength);

    public float NormalizedScrollPosition => ScrollSize > 0 ? ScrollPosition / ScrollSize : 0;

    /// <summary>The distance from the start of the content to the start of the window.</summary>
    public float ScrollPosition
    {
        get
        {
            var position = Content.AnchoredPosition;
            return ScrollDirection == Axis.Vertical ? position.Y : -position.X;
        }
        set
        {
            var position = Content.AnchoredPosition;
            if (ScrollDirection == Axis.Vertical)
                position.Y = value;
            else
                position.X = -value;

            Content.AnchoredPosition = position;
            Refresh();
        }
    }

    /// <summary>Reads all rows again and scrolls to a position, from 0 at the start to 1 at the end.</summary>
    public void ReloadData(float positionFactor = 0)
    {
        StopRoutines();
        ReadRows();
        ScrollRect.StopMovement();
        ScrollPosition = ScrollSize * positionFactor;
        SwitchOff();
    }

    /// <summary>Reads all rows again and keeps the scroll position, as far as the content still allows.</summary>
    public void ReloadDataWithoutScroll()
    {
        var position = ScrollPosition;
        ReadRows();
        ScrollPosition = Math.Clamp(position, 0, ScrollSize);
        SwitchOff();
    }

    /// <summary>Reads all rows again and keeps one row in place on the screen, even while the player drags the list.</summary>
    /// <param name="dataIndex">The new index of the row.</param>
    /// <param name="before">Its previous distance from the start of the content.</param>
    public void ReloadDataAround(int dataIndex, float before)
    {
        var position = ScrollPosition;
        ReadRows();
        var target = Math.Clamp(position + GetPositionOf(dataIndex) - before, 0, ScrollSize);
        ScrollRect.Shift(target - position, ScrollDirection);
        ScrollPosition = target;
        SwitchOff();
    }

    /// <summary>Removes all cells and rows.</summary>
    public void ClearAll()
    {
        StopRoutines();
        RestAll();
        SwitchOff();
        _ends.Clear();
        _hasRows = false;
        if (ScrollRect.Exists() && ScrollRect.Content.Exists())
            Content.SetSize(ScrollDirection, 0);
    }

    /// <summary>Gives the source a free cell of a template, or a new one.</summary>
    /// <param name="shown">The content for the cell; a free cell that last showed the same content is preferred.</param>
    public ScrollerCellView GetCellView(ScrollerCellView template, object? shown = null)
    {
        var best = -1;
        for (var i = _resting.Count - 1; i >= 0; i--)
        {
            if (!ReferenceEquals(_resting[i].Template, template.SceneObject))
                continue;

            var isShown = shown != null && Equals(_resting[i].Shown, shown);
            if (best < 0 || isShown)
                best = i;

            if (isShown || shown == null)
                break;
        }

        if (best >= 0)
        {
            var cell = _resting[best];
            _resting.RemoveAt(best);
            cell.SceneObject.SetActive(true);
            return cell;
        }

        var made = template.SceneObject.Instantiate(Content.SceneObject).GetComponent<ScrollerCellView>()!;
        made.SceneObject.SetActive(true);
        made.Template = template.SceneObject;
        return made;
    }

    /// <summary>The row at a position in the window, from 0 at its start to 1 at its end, or -1.</summary>
    public int GetDataIndexAt(float part) => _ends.Count == 0 ? -1 : GetCellIndexAt(ScrollPosition + WindowLength * part);

    /// <summary>The distance from the start of the content to a row.</summary>
    public float GetPositionOf(int dataIndex) => dataIndex == 0 ? Padding.Start(ScrollDirection) + _lead : _ends[dataIndex - 1] + Spacing;

    public ScrollerCellView? GetCellViewAtDataIndex(int dataIndex) => _active.Find(cell => cell.DataIndex == dataIndex);

    /// <summary>The start and end of a row, measured from the start of the content.</summary>
    public (float Start, float End) GetCellEdges(int dataIndex) => (GetPositionOf(dataIndex), _ends[dataIndex]);

    /// <summary>The row at a distance from the start of the content; outside of the rows, the first or the last one.</summary>
    public int GetCellIndexAt(float position)
    {
        var (low, high) = (0, _ends.Count - 1);
        while (low < high)
        {
            var middle = (low + high) / 2;
            if (_ends[middle] < position)
                low = middle + 1;
            else
                high = middle;
        }

        return Math.Max(0, low);
    }

    public void OnShapeChanged()
    {
        if (_hasRows)
            Refresh();
    }

    protected override void LateUpdate()
    {
        // A player who starts to drag the list wants to scroll somewhere else.
        if (ScrollRect.IsDragging)
            StopRoutines();

        if (!_hasRows || ScrollPosition == _lastPosition)
            return;

        Refresh();
    }
}
