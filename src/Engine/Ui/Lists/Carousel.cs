using System.Numerics;

namespace Engine.Ui;

/// <summary>An item that determines how long a carousel shows it.</summary>
public interface ICarouselItem
{
    /// <summary>Seconds after the carousel has moved to it automatically.</summary>
    float TimeToDisplayAutomatically => 3;

    /// <summary>Seconds after the player has selected it.</summary>
    float TimeToDisplayWhenSelected => 5;
}

/// <summary>Shows one of several items at a time; the next one slides in after some seconds or with a swipe.</summary>
/// <remarks>While the carousel is disabled it does not move, and changes of the items wait.</remarks>
[Widget]
public sealed partial class Carousel : ItemsView, IBeginDragHandler, IDragHandler, IEndDragHandler, IPossibleDragHandler, IPointerEnterHandler
{
    private const float SlideSeconds = 0.25f;
    private const float SwipeSeconds = 0.25f;
    private const float MinSwipeLength = 5;
    private const float TimeToDisplayWhenTouched = 10;

    private readonly List<Cell> _resting = [];
    private readonly List<PageMark> _marks = [];
    private Cell? _cell;
    private Cell? _leaving;
    private object? _item;
    private float _slide = 1;
    private float _timeLeft;
    private bool _toLeft;

    /// <summary>The index of the displayed item, also after that item was removed.</summary>
    private int _place;

    private double _dragStart;

    [Part] private RectTransform _view = null!;

    /// <summary>Blocks taps while items slide.</summary>
    private CanvasGroup _touch = null!;

    [Part] private PageMark? _mark;

    /// <summary>The item that is displayed or slides in.</summary>
    public object? Current => _cell == null ? null : _item;

    public bool IsSliding => _slide < 1;

    /// <summary>Slides to the next or the previous item; after the last item follows the first.</summary>
    public void Slide(bool toLeft = true)
    {
        if (!IsSliding && Items.Count > 1)
            Bring(Items[(IndexOfCurrent() + (toLeft ? 1 : Items.Count - 1)) % Items.Count], toLeft, isChosen: true);
    }

    public void OnBeginDrag(PointerEvent pointer) => _dragStart = Runtime.Current.Time.UnscaledNow;

    public void OnDrag(PointerEvent pointer)
    {
    }

    public void OnEndDrag(PointerEvent pointer)
    {
        var way = pointer.Position - pointer.PressPosition;
        if (way.Length() >= MinSwipeLength && MathF.Abs(way.X) > MathF.Abs(way.Y) && Runtime.Current.Time.UnscaledNow - _dragStart <= SwipeSeconds)
            Slide(toLeft: way.X < 0);
    }

    /// <summary>An item under the mouse pointer stays longer.</summary>
    public void OnPointerEnter(PointerEvent pointer) => _timeLeft = MathF.Max(_timeLeft, TimeToDisplayWhenTouched);

    /// <summary>An item that is pressed stays longer, also if the mouse was already over it.</summary>
    public void OnPossibleDrag(PointerEvent pointer) => OnPointerEnter(pointer);

    protected override void Awake()
    {
        base.Awake();
        _touch = _view.GetComponent<CanvasGroup>() is var known && known.Exists() ? known : _view.SceneObject.AddComponent<CanvasGroup>();
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        Show();
    }

    protected override void OnDisable()
    {
        if (IsSliding)
            EndSlide();

        base.OnDisable();
    }

    protected override void Show()
    {
        if (!IsActiveAndEnabled)
            return;

        ShowMarks();
        if (IsSliding)
            return;

        if (_cell != null && IndexOfCurrent() is >= 0 and var place)
        {
            _place = place;
            _cell.Show(_item);
        }
        else if (Items.Count > 0)
            Bring(Items[_place % Items.Count], toLeft: _cell != null, isChosen: false);
        else if (_cell != null)
            Bring(null, toLeft: true, isChosen: false);
    }

    protected override void Update()
    {
        var passed = Runtime.Current.Time.Delta;
        if (IsSliding)
        {
            _slide = MathF.Min(_slide + passed / SlideSeconds, 1);
            if (IsSliding)
                Place();
            else
                EndSlide();

            return;
        }

        _timeLeft -= passed;
        if (_timeLeft <= 0 && Items.Count > 1)
            Bring(Items[(IndexOfCurrent() + 1) % Items.Count], toLeft: true, isChosen: false);
    }

    private int IndexOfCurrent()
    {
        for (var i = 0; i < Items.Count; i++)
        {
            if (Equals(Items[i], _item))
                return i;
        }

        return -1;
    }

    private void Bring(object? item, bool toLeft, bool isChosen)
    {
        (_leaving, _item, _toLeft, _slide) = (_cell, item, toLeft, 0);
        _place = Math.Max(0, IndexOfCurrent());
        _cell = item == null ? null : Take(Cells.KindOf(item));
        _cell?.Show(item);
        _timeLeft = item is ICarouselItem timed
            ? isChosen ? timed.TimeToDisplayWhenSelected : timed.TimeToDisplayAutomatically
            : isChosen ? 5 : 3;
        Place();
        ShowMarks();
        _touch.BlocksRaycasts = false;
    }

    private Cell? Take(int kind)
    {
        if (kind < 0)
            return null;

        var index = _resting.FindIndex(cell => cell.Kind == kind);
        if (index < 0)
            return CreateCell(kind, _view.SceneObject);

        var cell = _resting[index];
        _resting.RemoveAt(index);
        return cell;
    }

    private void Place()
    {
        var way = (1 - (_slide - 1) * (_slide - 1)) * RectTransform.Size.X * (_toLeft ? -1 : 1);
        MoveTo(_leaving, way);
        MoveTo(_cell, way + RectTransform.Size.X * (_toLeft ? 1 : -1));
    }

    private static void MoveTo(Cell? cell, float x)
    {
        if (cell?.SceneObject.Transform is RectTransform place)
            place.AnchoredPosition = new Vector2(x, place.AnchoredPosition.Y);
    }

    private void EndSlide()
    {
        _slide = 1;
        Place();
        _touch.BlocksRaycasts = true;
        if (_leaving != null)
        {
            _leaving.Rest();
            _resting.Add(_leaving);
            _leaving = null;
        }

        // Changes of the items during the slide were postponed until now.
        Show();
    }

    /// <summary>Shows a mark for each item; a single item needs none.</summary>
    private void ShowMarks()
    {
        if (!_mark.Exists())
            return;

        _mark.SceneObject.SetActive(false);
        while (_marks.Count < Items.Count)
            _marks.Add(_mark.SceneObject.Instantiate(_mark.Transform.Parent!.SceneObject).GetComponent<PageMark>()!);

        var current = IndexOfCurrent();
        for (var i = 0; i < _marks.Count; i++)
        {
            _marks[i].SceneObject.SetActive(Items.Count > 1 && i < Items.Count);
            _marks[i].IsOn = i == current;
        }
    }
}

/// <summary>The mark of one of several pages, which shows whether that page is displayed.</summary>
[Widget]
public sealed partial class PageMark : UiBehaviour
{
    [Bind] public partial bool IsOn { get; set; }
}
