using Engine.Ui;
using Game.Account.Missions;
using Game.Metagame;
using Game.Metagame.Missions;
using Game.Screens.Widgets;

namespace Game.Screens.Results;

/// <summary>The missions of the day, and how far the match has brought them.</summary>
public sealed partial class SummaryDailyMissionsView : UiBehaviour
{
    private const int MostShown = 4;

    private bool _hasEntered;

    /// <summary>Those that are for subscribers come last.</summary>
    [Bind] public partial IReadOnlyList<MetagameMission> Missions { get; private set; } = [];

    [Bind] public partial bool IsPlayerSubscriber { get; private set; }

    /// <summary>Tabs above say what this is.</summary>
    [Bind] public partial bool HasTabs { get; set; }

    /// <summary>Raised when the player wants what a mission has brought.</summary>
    [Field] public ObjectEvent OnCollect { get; private set; } = new();

    public void Setup(IEnumerable<MetagameMission> missions, bool isPlayerSubscriber) =>
        (Missions, IsPlayerSubscriber) = ([.. missions.OrderBy(static mission => mission.IsSubscriberOnly).ThenBy(static mission => mission.Difficulty).Take(MostShown)], isPlayerSubscriber);

    public void PlayProgressBarAnimation()
    {
        _hasEntered = true;
        foreach (var cell in GetComponentsInChildren<SummaryDailyMissionCellView>())
            cell.PlayProgressBarAnimation();
    }

    /// <summary>The summary may have begun with the events.</summary>
    protected override void OnEnable()
    {
        base.OnEnable();
        if (_hasEntered)
            StartRoutine(CatchUp());
    }

    private IEnumerator<Wait> CatchUp()
    {
        yield return Wait.NextFrame;
        PlayProgressBarAnimation();
    }

    [Handler] private void RaiseCollect() => OnCollect.Invoke();
}

/// <summary>One mission in the summary of a match.</summary>
public sealed partial class SummaryDailyMissionCellView : UiBehaviour
{
    private const float Faint = 0.5f;

    [Dependency] private static partial MetagameCacheCollection Caches { get; }

    [Part] private UpgradeBar _bar = null!;

    [Bind] public partial MetagameMission? Mission { get; set; }
    [Bind] public partial bool IsPlayerSubscriber { get; set; }

    [Field] public ObjectEvent OnCollect { get; private set; } = new();

    [Bind] public string Title => Mission?.GetMissionNameLocalizedUnformatted() ?? "";

    [Bind] public bool IsForSubscribers => Mission is { IsSubscriberOnly: true };

    /// <summary>Others see what subscribers get.</summary>
    [Bind] public float Alpha => Mission is { IsSubscriberOnly: true } && !IsPlayerSubscriber ? Faint : 1;

    /// <summary>What it has brought waits to be fetched.</summary>
    [Bind] public bool CanCollect => Mission is { } mission && MissionRules.CanClaim(mission, Caches.Clock.Now());

    [Bind] public bool IsPaid => Mission is { Claimed: true };

    public void PlayProgressBarAnimation()
    {
        if (Mission is not { ScoreToComplete: >= 0 } mission)
            return;

        if (mission.Claimed || mission.IsDone)
        {
            _bar.SetFill(Localize("done"), 1);
            _bar.ShowArrowAnimation = false;
            return;
        }

        _bar.Setup(0, mission.ScoreToComplete, showArrowAnimation: true);
        _bar.GainedTokens = mission.Score;
        _bar.UpgradingAnimationFinished();
    }

    [Handler] private void RaiseCollect() => OnCollect.Invoke();

    partial void OnMissionChanged() => _bar.Setup(0, Math.Max(Mission?.ScoreToComplete ?? 1, 1), showArrowAnimation: true);
}
