using System.Numerics;
using Engine.Ui;

namespace Game.Screens.Hud;

/// <summary>The kill feed. New lines appear at the bottom, and old ones leave at the top, faster when many lines wait.</summary>
public sealed partial class ItemScrollerView : UiBehaviour
{
    private const float DeltaY = 65;
    private const int FirstLines = 5;

    /// <summary>The number of visible lines. Further lines would cover the player's weapons, and stay hidden until there is space.</summary>
    private const int MostLines = 5;


    [Field] private FeedItem _itemTemplate = null!;

    private readonly List<FeedItem> _feedItemPool = new(FirstLines);
    private readonly List<FeedItem> _showingItems = new(FirstLines);
    private Tween _tween;
    private bool _updateRunning;

    /// <summary>How long a line stays at the top, in seconds.</summary>
    public float WaitInterval => 1.75f - MathF.Min(0.04f * _showingItems.Count, 0.6f);

    /// <summary>Adds a line, unless it is empty or already visible.</summary>
    public void AddItemToScroll(FeedItemStruct item)
    {
        if (item.IsEmpty() || _showingItems.Exists(shown => IsSame(shown.ItemStruct, item)))
            return;

        var line = TakeLine();
        line.RectTransform.AnchoredPosition = new Vector2(0, -DeltaY * _showingItems.Count);
        line.ItemStruct = item;
        line.Group.Alpha = _showingItems.Count < MostLines ? 1 : 0;
        _showingItems.Add(line);
        _tween = Tween.Sequence().AppendPause(WaitInterval * 0.2f).OnComplete(StartUpdating).For(this);
    }

    protected override void Awake()
    {
        for (var i = 0; i < FirstLines; i++)
            _feedItemPool.Add(CreateLine());
    }

    protected override void OnDestroy() => _tween.Kill();

    private static bool IsSame(FeedItemStruct one, FeedItemStruct other) =>
        one.KillerName == other.KillerName && one.DeadName == other.DeadName && one.KillerChar == other.KillerChar && one.DeadChar == other.DeadChar;

    private FeedItem TakeLine()
    {
        if (_feedItemPool.Count == 0)
            return CreateLine();

        var line = _feedItemPool[0];
        _feedItemPool.RemoveAt(0);
        return line;
    }

    private FeedItem CreateLine()
    {
        var line = _itemTemplate.SceneObject.Instantiate(SceneObject).GetComponent<FeedItem>()!;
        line.Group.Alpha = 0;
        return line;
    }

    private void StartUpdating()
    {
        if (!_updateRunning && IsActiveAndEnabled)
            StartRoutine(UpdateItemList());
    }

    protected override void OnDisable() => _updateRunning = false;

    /// <summary>Continues with the lines that were left when the feed was hidden.</summary>
    protected override void OnEnable()
    {
        if (_showingItems.Count > 0)
            StartUpdating();
    }

    private IEnumerator<Wait> UpdateItemList()
    {
        _updateRunning = true;
        yield return Engine.Wait.Seconds(WaitInterval);
        while (_showingItems.Count > 0)
        {
            var first = _showingItems[0];
            first.Group.TweenFade(0, WaitInterval).OnComplete(() => _feedItemPool.Add(first));
            yield return Engine.Wait.Seconds(WaitInterval * 0.8f);
            foreach (var line in _showingItems)
            {
                if (line != first)
                    line.RectTransform.TweenAnchoredMove(line.RectTransform.AnchoredPosition + new Vector2(0, DeltaY), WaitInterval * 0.2f).Ease(Ease.OutSine);
            }

            if (_showingItems.Count > MostLines)
                _showingItems[MostLines].Group.TweenFade(1, WaitInterval * 0.2f);

            _showingItems.RemoveAt(0);
            yield return Engine.Wait.Seconds(WaitInterval * 0.5f);
        }

        _updateRunning = false;
    }
}
