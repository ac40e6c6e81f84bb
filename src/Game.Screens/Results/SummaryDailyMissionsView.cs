using Engine.Ui;
using Game.Account.Missions;
using Game.Metagame.Missions;
using Game.Screens.Widgets;

namespace Game.Screens.Results;

/// <summary>The missions of the day, and how far the match has brought them.</summary>
public sealed partial class SummaryDailyMissionsView : UiBehaviour
{
    private const int MostShown = 4;

    /// <summary>Those that are for subscribers come last.</summary>
    [Bind] public partial IReadOnlyList<MetagameMission> Missions { get; private set; } = [];

    [Bind] public partial bool IsPlayerSubscriber { get; private set; }

    /// <summary>Tabs above say what this is.</summary>
    [Bind] public partial bool HasTabs { get; set; }

    public void Setup(IEnumerable<MetagameMission> missions, bool isPlayerSubscriber) =>
        (Missions, IsPlayerSubscriber) = ([.. missions.OrderBy(static mission => mission.IsSubscriberOnly).ThenBy(static mission => mission.Difficulty).Take(MostShown)], isPlayerSubscriber);

    public void PlayProgressBarAnimation()
    {
        foreach (var cell in GetComponentsInChildren<SummaryDailyMissionCellView>())
            cell.PlayProgressBarAnimation();
    }
}

/// <summary>One mission in the summary of a match.</summary>
public sealed partial class SummaryDailyMissionCellView : UiBehaviour
{
    private const float Faint = 0.5f;

    [Part] private UpgradeBar _bar = null!;

    [Bind] public partial MetagameMission? Mission { get; set; }
    [Bind] public partial bool IsPlayerSubscriber { get; set; }

    [Bind] public string Title => Mission?.GetMissionNameLocalizedUnformatted() ?? "";

    /// <summary>Others see what subscribers get.</summary>
    [Bind] public float Alpha => Mission is { IsSubscriberOnly: true } && !IsPlayerSubscriber ? Faint : 1;

    public void PlayProgressBarAnimation()
    {
        if (Mission is not { ScoreToComplete: >= 0 } mission)
            return;

        if (mission.Claimed || mission.IsDone)
        {
            _bar.SetFill(Localize("done"), 1);
            return;
        }

        _bar.Setup(0, mission.ScoreToComplete, showArrowAnimation: true);
        _bar.GainedTokens = mission.Score;
        _bar.UpgradingAnimationFinished();
    }

    partial void OnMissionChanged() => _bar.Setup(0, Math.Max(Mission?.ScoreToComplete ?? 1, 1), showArrowAnimation: true);
}
