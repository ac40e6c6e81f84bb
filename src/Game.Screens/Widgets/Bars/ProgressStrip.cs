using System.Numerics;
using Engine.Ui;

namespace Game.Screens.Widgets;

/// <summary>Base class of bars with equal steps, a mark at each step, and a reward over one of them.</summary>
public abstract partial class ProgressStrip : UiBehaviour
{
    private readonly List<QuadView> _quads = [];

    [Part] private QuadView _quadView = null!;
    [Part] private QuadView _finalQuadView = null!;
    [Part] private PrizeView _prizeView = null!;

    /// <summary>The marks of all steps, including that at the end.</summary>
    public IReadOnlyList<QuadView> Quads => _quads;

    public int ItemsCount { get; private set; }

    [Part] protected MasteryProgressBar Bar { get; private set; } = null!;

    /// <param name="percentage">The player's progress, from 0 to 1.</param>
    /// <param name="maxPercentage">The player's best progress so far, from 0 to 1.</param>
    public void Setup(int itemsCount, float percentage, float maxPercentage)
    {
        Reset();
        ItemsCount = itemsCount;
        for (var i = 0; i < itemsCount; i++)
        {
            var quad = _quadView.SceneObject.Instantiate(_quadView.Transform.Parent!.SceneObject).GetComponent<QuadView>()!;
            quad.SceneObject.SetActive(true);
            quad.RectTransform.SetPlace(Axis.Horizontal, (float)i / itemsCount, 0, quad.RectTransform.SizeDelta.X);
            _quads.Add(quad);
        }

        _quads.Add(_finalQuadView);
        _finalQuadView.Transform.SetAsLastSibling();
        UpdateProgress(percentage, maxPercentage);
    }

    public void Reset()
    {
        _prizeView.SceneObject.SetActive(false);
        _prizeView.Transform.SetParent(Transform);
        for (var i = 0; i < ItemsCount; i++)
            _quads[i].SceneObject.Destroy();

        _quads.Clear();
        ItemsCount = 0;
    }

    public abstract void UpdateProgress(float value, float maxValue);

    public void SetPrize(bool hasPrize, int index, Sprite? sprite, bool canUseLargeVersion)
    {
        if (index < _quads.Count)
            _prizeView.Setup(hasPrize, sprite, _quads[index].PrizeContainer, RectTransform.Size.X / _quads.Count * index, canUseLargeVersion);
    }

    protected override void Awake() => _quadView.SceneObject.SetActive(false);
}

/// <summary>The progress to the next reward of the trophy road.</summary>
public sealed partial class SimpleTrophyRoadView : ProgressStrip
{
    public const int MaxItems = 10;

    public override void UpdateProgress(float value, float maxValue)
    {
        Bar.SetFill(value, maxValue);
        for (var i = 0; i < Quads.Count; i++)
        {
            Quads[i].State = i <= (int)(ItemsCount * value) ? QuadViewState.CompleteNow
                : i > (int)(ItemsCount * maxValue) ? QuadViewState.NeverCompleted
                : QuadViewState.CompletedPast;
        }
    }

    /// <summary>Updates the bar while trophies are being counted.</summary>
    public void UpdateProgress(float value)
    {
        Bar.SetFillForeground(value);
        for (var i = 0; i < Quads.Count && i <= (int)((ItemsCount + 1) * value); i++)
            Quads[i].State = QuadViewState.CompleteNow;
    }
}

/// <summary>The progress through the steps of a live event.</summary>
public sealed partial class LiveOpsEventProgressionPanelProgressBar : ProgressStrip
{
    private const float MinProgressBarLength = 0.025f;

    public override void UpdateProgress(float value, float maxValue)
    {
        var (reached, highest) = (Reached(value), Reached(maxValue));
        Bar.SetFill(KeepOffMarks(value, reached), KeepOffMarks(maxValue, highest));
        for (var i = 0; i < Quads.Count; i++)
            Quads[i].State = i <= reached ? QuadViewState.CompleteNow : i <= highest ? QuadViewState.CompletedPast : QuadViewState.NeverCompleted;
    }

    private int Reached(float value) => value < float.Epsilon ? -1 : (int)(ItemsCount * value);

    /// <summary>Keeps the end of the bar away from marks, so that it clearly passes a reached mark and clearly ends before others.</summary>
    private float KeepOffMarks(float value, int reached)
    {
        for (var i = 0; i < ItemsCount && reached >= 0; i++)
        {
            var mark = (float)i / ItemsCount;
            if (MathF.Abs(value - mark) < MinProgressBarLength)
                value += value >= mark ? MinProgressBarLength : -MinProgressBarLength;
        }

        return value;
    }
}
