using Engine.Ui;
using Game.Platform.Texts;
using Game.Screens.Widgets;

namespace Game.Screens.Results;

/// <summary>A number of a match, with its icon and label.</summary>
public sealed partial class GameplayResultsViewInfoCell : UiBehaviour
{
    [Bind] public partial Sprite? Icon { get; set; }
    [Bind] public partial string TopText { get; set; } = "";
    [Bind] public partial string BottomText { get; set; } = "";

    /// <summary>Key of the label's text, in place of <see cref="BottomText"/>.</summary>
    [Bind, TextKey] public partial string LabelKey { get; set; } = "";

    public void Setup(Sprite? icon, string topText, string bottomText) => (Icon, TopText, BottomText) = (icon, topText, bottomText);

    public void SetupBottomText(string text) => BottomText = text;
}

/// <summary>A kind of reward of a match: coins, or a chest with the progress towards it.</summary>
public sealed partial class GameplayResultsViewItemCell : UiBehaviour
{
    /// <summary>Seconds in which the bar moves.</summary>
    [Field] private float _animationDelay = 1;

    /// <summary>Share of the progress, from 0 to 1, from which the chest looks as if it opened at any moment.</summary>
    [Field] private float _almostUnlockedPercent = 0.95f;

    [Part] private UpgradeBar _bar = null!;

    [Bind] public partial string ItemName { get; private set; } = "";
    [Bind] public partial string Quantity { get; private set; } = "";
    [Bind] public partial Sprite? Chest { get; private set; }
    [Bind] public partial bool IsChest { get; private set; }
    [Bind] public partial bool IsUnlocked { get; private set; }
    [Bind] public partial bool IsAlmostUnlocked { get; private set; }

    [Bind] public bool ShowsBar => IsChest && !IsUnlocked;
    [Bind] public bool ShowsLock => ShowsBar && !IsAlmostUnlocked;
    [Bind] public bool ShowsName => !IsChest || IsUnlocked;
    [Bind] public Color Tint => IsUnlocked ? Color.White : new Color(1, 1, 1, 0.5f);

    public void SetupAsCoin(string coinName, int coinQuantity) => (IsChest, ItemName, Quantity) = (false, coinName, $"+{coinQuantity}");

    public void SetupAsChest(string chestName, Sprite? chestSprite, bool wonChest) =>
        (IsChest, ItemName, Chest, IsUnlocked, IsAlmostUnlocked) = (true, chestName, chestSprite, wonChest, false);

    /// <summary>Moves the bar from one share to another, both from 0 to 1.</summary>
    public void AnimateChestUpgradeBar(float before, float after, float delayBeforeStart)
    {
        Refresh(before);
        Tween.Value(before, after, _animationDelay, Refresh).Delay(delayBeforeStart).For(this);
    }

    public void RefreshChestState(float percent) => (IsUnlocked, IsAlmostUnlocked) = (percent >= 1, percent < 1 && percent >= _almostUnlockedPercent);

    public void RefreshUpgradeBarPercentage(float percentage)
    {
        var share = Math.Clamp(percentage, 0, 1);
        _bar.SetTextAndPercentage($"{(int)(share * 100)}%", share);
    }

    private void Refresh(float share)
    {
        RefreshUpgradeBarPercentage(share);
        RefreshChestState(share);
    }
}

/// <summary>A player's answer to a friend request.</summary>
public enum BalloonState
{
    None,
    Accepted,
    Rejected,
    Waiting,
}

/// <summary>Shows the answer to a friend request in a balloon beside the player.</summary>
public sealed partial class GameplayResultsFriendsBalloon : UiBehaviour
{
    private const float Hop = 20;
    private const float SecondsToHop = 0.25f;
    private const float SmallHop = 10;
    private const float SecondsBetweenDots = 0.2f;

    [Part] private RectTransform _answer = null!;
    [Part] private RectTransform _dots = null!;

    [Bind] public partial BalloonState State { get; private set; }

    [Bind] public bool IsAccepted => State == BalloonState.Accepted;
    [Bind] public bool IsRejected => State == BalloonState.Rejected;
    [Bind] public bool IsWaiting => State == BalloonState.Waiting;

    public void SetState(BalloonState newState)
    {
        if (newState == State)
            return;

        State = newState;
        if (newState is BalloonState.Accepted or BalloonState.Rejected)
            Bounce(_answer, Hop, delay: 0, loops: 2);

        for (var i = 0; newState == BalloonState.Waiting && i < _dots.ChildCount; i++)
            Bounce((RectTransform)_dots.GetChild(i), SmallHop, SecondsBetweenDots * i, loops: -1);
    }

    private void Bounce(RectTransform shown, float height, float delay, int loops)
    {
        Tween.Kill(shown);
        shown.AnchoredPosition = shown.AnchoredPosition with { Y = 0 };
        shown.TweenAnchoredMove(shown.AnchoredPosition with { Y = height }, SecondsToHop).Delay(delay).Ease(Ease.OutQuad).Loops(loops, LoopMode.Yoyo).For(this);
    }
}
