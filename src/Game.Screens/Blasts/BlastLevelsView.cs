using System.Numerics;
using Engine.Ui;
using Game.Account.Rewards;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Blasts;

public enum BlastLevelItemState
{
    Active,
    Locked,
    Completed,
}

/// <summary>A board of a blast, as the strip of levels shows it.</summary>
/// <param name="Number">From 1.</param>
public sealed partial record BlastLevel(int Number)
{
    private readonly Observable<BlastLevelItemState> _state = new(BlastLevelItemState.Locked);

    public BlastLevelItemState State
    {
        get => _state.Value;
        set => _state.Value = value;
    }

    [Bind] public bool IsActive => State == BlastLevelItemState.Active;
    [Bind] public bool IsLocked => State == BlastLevelItemState.Locked;
    [Bind] public bool IsCompleted => State == BlastLevelItemState.Completed;
}

/// <summary>The boards of a blast side by side. A balloon at the player's board shows its jackpot.</summary>
public sealed partial class BlastLevelsView : UiBehaviour
{
    private const float LevelsScrollAnimTime = 0.625f;
    private const float ShadowMargin = 0.05f;

    [Part] private ScrollRect _scroller = null!;
    [Part] private RectTransform _levels = null!;
    [Field] private int _levelsThresholdForScroller = 5;
    [Field] private float _levelAnimationTime = 0.5f;

    private Reward? _jackpot;
    private int _current;
    private Routine _routine;

    [Bind] public partial IReadOnlyList<BlastLevel> Levels { get; private set; } = [];

    /// <summary>Whether the strip has to scroll because not all levels fit.</summary>
    [Bind] public partial bool IsLong { get; private set; }

    [Bind] public partial bool HasMoreBefore { get; private set; }
    [Bind] public partial bool HasMoreBehind { get; private set; }

    /// <summary>Off while another view explains the game, so that balloons do not cover it.</summary>
    public bool IsJackpotTooltipEnabled { get; set; } = true;

    /// <param name="current">The index of the player's board.</param>
    /// <param name="jackpot">The jackpot of that board.</param>
    /// <param name="isNew">Whether these are other boards than before. Otherwise the player's move to the next board is animated.</param>
    public void Setup(int count, int current, Reward? jackpot, bool isNew)
    {
        _routine.Stop();
        _jackpot = jackpot;
        if (isNew || Levels.Count != count)
        {
            (Levels, IsLong) = ([.. Enumerable.Range(0, count).Select(place => new BlastLevel(place + 1) { State = GetState(place, current) })], count > _levelsThresholdForScroller);
            _scroller.Enabled = IsLong;
            _routine = StartRoutine(Introduce(current));
        }
        else
            _routine = StartRoutine(MoveToNextLevelIfNeeded(current));

        _current = current;
    }

    /// <summary>Opens the balloon with the jackpot of the player's board.</summary>
    public void ShowJackpotBigTooltip() => ShowJackpotTooltip(isBig: true);

    protected override void LateUpdate()
    {
        var place = _scroller.HorizontalNormalizedPosition;
        (HasMoreBefore, HasMoreBehind) = (IsLong && place > ShadowMargin, IsLong && place < 1 - ShadowMargin);
    }

    private static BlastLevelItemState GetState(int place, int current) =>
        place > current ? BlastLevelItemState.Locked : place == current ? BlastLevelItemState.Active : BlastLevelItemState.Completed;

    [Handler]
    private void ShowPrize(BlastLevel level)
    {
        if (level.IsActive)
            ShowJackpotTooltip(isBig: false);
    }

    private void ShowJackpotTooltip(bool isBig)
    {
        if (IsJackpotTooltipEnabled && _jackpot is { } jackpot && Find(_current) is var item && item.Exists())
            TooltipView.Explain<BlastJackpotTooltip>(item.RectTransform, tooltip => (tooltip.Reward, tooltip.IsBig) = (jackpot, isBig), AnchorType.Bottom);
    }

    private IEnumerator<Wait> Introduce(int current)
    {
        if (IsLong)
        {
            yield return Wait.Seconds(LevelsScrollAnimTime);
            ScrollTo(current);
            yield return Wait.Seconds(LevelsScrollAnimTime);
        }

        yield return Wait.Seconds(_levelAnimationTime * (current + 1));
        ShowJackpotBigTooltip();
    }

    private IEnumerator<Wait> MoveToNextLevelIfNeeded(int current)
    {
        for (var place = 0; place < Levels.Count; place++)
        {
            if (Levels[place].State == GetState(place, current))
                continue;

            yield return Wait.Seconds(_levelAnimationTime);
            Levels[place].State = GetState(place, current);
        }

        if (IsLong)
            ScrollTo(current);

        yield return Wait.Seconds(_levelAnimationTime);
        ShowJackpotBigTooltip();
    }

    private BlastLevelItemView? Find(int place) => Array.Find(_levels.GetComponentsInChildren<BlastLevelItemView>(), item => item.Level == Levels[place]);

    private void ScrollTo(int place)
    {
        var spare = _levels.Size.X - _scroller.RectTransform.Size.X;
        var item = Find(place);
        if (spare <= 0 || !item.Exists())
            return;

        var start = item.RectTransform.LocalPosition.X - _levels.Rect.X - _scroller.RectTransform.Size.X / 2;
        Tween.Value(_scroller.HorizontalNormalizedPosition, Math.Clamp(start / spare, 0, 1), LevelsScrollAnimTime, value => _scroller.HorizontalNormalizedPosition = value).Ease(Ease.OutCubic).For(this);
    }
}

/// <summary>The number of a board: <c>&lt;BlastLevelItemView level="{this}"/&gt;</c>.</summary>
public sealed partial class BlastLevelItemView : Button
{
    [Bind] public partial BlastLevel? Level { get; set; }
}

/// <summary>The content of the balloon about a jackpot. It is flat enough to leave the ducks beneath it in view.</summary>
public sealed partial class BlastJackpotTooltip : UiBehaviour
{
    [Bind] public partial Reward? Reward { get; set; }
    [Bind] public partial bool IsBig { get; set; }
    [Bind] public Vector2 Size => IsBig ? new Vector2(340, 130) : new Vector2(290, 104);
    [Bind] public string Amount => Reward is { } jackpot && jackpot.GetAmount() != 1 ? RewardView.GetAmount(jackpot) : "";
}
