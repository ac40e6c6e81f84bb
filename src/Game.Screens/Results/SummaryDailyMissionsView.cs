using Engine.Ui;
using Game.Account.Missions;
using Game.Metagame;
using Game.Metagame.Missions;
using Game.Screens.Widgets;

namespace Game.Screens.Results;

/// <summary>The daily missions, with the progress through the match.</summary>
public sealed partial class SummaryDailyMissionsView : UiBehaviour
{
    private const int MostMissions = 4;

    private bool _hasEntered;

    /// <summary>The missions that show. Those for subscribers come last.</summary>
    [Bind] public partial IReadOnlyList<SummaryMission> Missions { get; private set; } = [];

    [Bind] public partial bool IsPlayerSubscriber { get; private set; }

    /// <summary>Hides the heading, since the tabs above say the same.</summary>
    [Bind] public partial bool HasTabs { get; set; }

    /// <summary>Raised when the player wants to claim a mission's reward.</summary>
    [Field] public ObjectEvent OnCollect { get; private set; } = new();

    /// <param name="before">The scores before the match, by the missions' ids.</param>
    public void Setup(IEnumerable<MetagameMission> missions, IReadOnlyDictionary<string, int> before, bool isPlayerSubscriber) => (Missions, IsPlayerSubscriber) =
    (
        [.. missions.OrderBy(static mission => mission.IsSubscriberOnly).ThenBy(static mission => mission.Difficulty).Take(MostMissions).Select(mission => new SummaryMission(mission, before.GetValueOrDefault(mission.Id, mission.Score)))],
        isPlayerSubscriber
    );

    public void PlayProgressBarAnimation()
    {
        _hasEntered = true;
        foreach (var cell in GetComponentsInChildren<SummaryDailyMissionCellView>())
            cell.PlayProgressBarAnimation();
    }

    /// <summary>Plays the progress bars if the player opens this tab after the summary has played its animations.</summary>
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

/// <summary>A daily mission.</summary>
/// <param name="Before">Its score before the match.</param>
public sealed record SummaryMission([property: Bind] MetagameMission Mission, [property: Bind] int Before);

/// <summary>A mission in the summary of a match.</summary>
public sealed partial class SummaryDailyMissionCellView : UiBehaviour
{
    private const float Faint = 0.5f;

    [Dependency] private static partial MetagameCacheCollection Caches { get; }

    [Part] private UpgradeBar _bar = null!;

    private bool _hasCounted;

    [Bind] public partial MetagameMission? Mission { get; set; }
    [Bind] public partial bool IsPlayerSubscriber { get; set; }

    /// <summary>The score from which the bar moves.</summary>
    [Bind] public partial int Before { get; set; }

    [Field] public ObjectEvent OnCollect { get; private set; } = new();

    [Bind] public string Title => Mission?.GetMissionNameLocalizedUnformatted() ?? "";

    /// <summary>One star for each degree of difficulty.</summary>
    [Bind] public IReadOnlyList<int> Stars => [.. Enumerable.Range(0, Mission is { Difficulty: var difficulty } ? difficulty + 1 : 0)];

    [Bind] public bool IsForSubscribers => Mission is { IsSubscriberOnly: true };

    /// <summary>Opacity: subscribers' missions are pale for other players, who can see what they would get.</summary>
    [Bind] public float Alpha => Mission is { IsSubscriberOnly: true } && !IsPlayerSubscriber ? Faint : 1;

    /// <summary>Whether the mission is complete, and its reward can be claimed.</summary>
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

        // The bar moves only once, also if the player switches between the tabs.
        var from = _hasCounted ? mission.Score : Before;
        _hasCounted = true;
        _bar.Setup(from, mission.ScoreToComplete, showArrowAnimation: true);
        _bar.GainedTokens = mission.Score - from;
        _bar.UpgradingAnimationFinished();
    }

    [Handler] private void RaiseCollect() => OnCollect.Invoke();

    partial void OnMissionChanged() => ShowBefore();

    partial void OnBeforeChanged() => ShowBefore();

    private void ShowBefore()
    {
        _hasCounted = false;
        _bar.Setup(Before, Math.Max(Mission?.ScoreToComplete ?? 1, 1), showArrowAnimation: true);
    }
}
