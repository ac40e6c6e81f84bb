using System.Numerics;
using Engine.Ui;
using Game.Account;
using Game.Account.Missions;
using Game.Account.Routes;
using Game.Metagame;
using Game.Metagame.Missions;
using Game.Metagame.Rewards;
using Game.Platform.Reporting;
using Game.Platform.Texts;
using Game.Screens.BattlePass;
using Game.Screens.Navigation;
using Game.Screens.StatusBar;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Missions;

public enum MissionsDayTabType
{
    Yesterday,
    Today,
}

/// <summary>The daily missions, which bring points for the battle pass, and the unfinished ones of yesterday.</summary>
[Screen]
public sealed partial class MissionsViewController : TabViewController<MissionsView>
{
    /// <summary>Names the visit to this screen in analytics.</summary>
    private const string Visit = "missions";

    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial MetagameMissionsCache Cache { get; }
    [Dependency] private partial MetagameMissionClient Client { get; }
    [Dependency] private partial PremiumPass PremiumPass { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial Screens Screens { get; }
    [Dependency] private partial WalletController Wallet { get; }

    private readonly Derived<string> _ids;
    private readonly Derived<IReadOnlyList<DailyMission>> _missions;
    private Reaction<(int Today, int Yesterday, bool IsOver)>? _news;
    private Reaction<long>? _midnight;

    public MissionsViewController()
    {
        // Keyed by id, so that rows keep their objects while their missions change.
        _ids = new(() => string.Join('|', (Days.Selected == MissionsDayTabType.Today ? Cache.GetTodayMissions() : Cache.GetYesterdayMissions()).Select(static mission => mission.Id)));
        _missions = new(() => [.. _ids.Value.Split('|', StringSplitOptions.RemoveEmptyEntries).Select(static id => new DailyMission(id))]);
        Days.TabChanged += Turn;
        Days.Selected = MissionsDayTabType.Today;
    }

    /// <summary>Raised when the player wants a premium pass and it is only sold elsewhere.</summary>
    public event Action? PremiumPassWanted;

    [Bind] public TabBar<MissionsDayTabType> Days { get; } = new(new(MissionsDayTabType.Today, "missions_today"), new(MissionsDayTabType.Yesterday, "missions_yesterday"));
    [Bind] public IReadOnlyList<DailyMission> Missions => _missions.Value;

    /// <summary>The time until midnight, when the missions of today and yesterday end.</summary>
    [Bind] public string TimeLeft => TimeTexts.SimplePrettyStringFromSeconds(Math.Max(0, Cache.TimeToExpire()));

    private string Rewards => $"{Cache.CountUnclaimedMissions(Caches.SubscriptionCache.IsSubscriber)}";

    protected override void Present()
    {
        Days.Selected = Cache.HasRewardsToCollect && Cache.CountClaimable(Cache.GetTodayMissions()) == 0 ? MissionsDayTabType.Yesterday : MissionsDayTabType.Today;
        base.Present();
        Analytics.StartInteraction(Visit);
        this.ReportShow(Rewards, Visit);
        _news = new(ViewInstance, () => (Cache.CountClaimable(Cache.GetTodayMissions()), Cache.CountClaimable(Cache.GetYesterdayMissions()), Cache.GetYesterdayMissions().Count == 0), news =>
            (Days[MissionsDayTabType.Today].News, Days[MissionsDayTabType.Yesterday].News, Days[MissionsDayTabType.Yesterday].IsEmpty) = news);

        // All other players get the new missions within a minute.
        _midnight = new(ViewInstance, () => Caches.Clock.GetTurnToAsk(Cache.TimeToExpire() <= 0), turn =>
        {
            if (turn > 0)
                Renew().Forget();
        });
    }

    protected override void Dismiss()
    {
        _news?.Dispose();
        _midnight?.Dispose();
        this.ReportExit(Rewards, Visit);
        Analytics.StopInteraction(Visit);
        base.Dismiss();
    }

    protected override void UpdateView()
    {
    }

    private async Task Renew()
    {
        try
        {
            await Client.GetMissions();
        }
        catch (Exception failure) when (failure is RequestException or OperationCanceledException)
        {
            Log.Warning($"The new missions have not come: {failure.Message}");
        }
    }

    private void Turn(MissionsDayTabType day)
    {
        this.ReportClick($"MissionsTabButton_{day}", interaction: Visit);
        if (day != MissionsDayTabType.Yesterday || Cache.GetYesterdayMissions().Count > 0)
            return;

        Days.Selected = MissionsDayTabType.Today;
        Wireframe.ShowMessage("empty_old_missions", ToastMessageType.Warning);
    }

    [Handler]
    private async Task Collect(DailyMission row)
    {
        if (!row.CanCollect)
            return;

        var (mission, pass) = (row.Mission, Caches.BattlePassRoadCache);
        var report = new Claimed(
            Analytics.GetInteractionId(Visit), mission.Id, mission.Type, mission.Difficulty, mission.IsSubscriberOnly, new[] { mission.Reward }.DescribeForAnalytics(), mission.Day, mission.IsOlderMission);
        this.ReportClick("DailyMissionCollectButton", report.MissionReward, Visit);
        var origin = ViewInstance.FindReward(row);
        try
        {
            var tier = pass.GetProgressForCurrentTier();
            var rewards = (await Client.ClaimMission(mission.Id)).Rewards;
            Analytics.Send(report with { MissionReward = rewards.DescribeForAnalytics() });
            if (rewards is not [{ Category: RewardCategory.BattlePassPoints } points])
            {
                Wallet.Earn(rewards, origin);
                return;
            }

            if (!ViewInstance.Exists())
                return;

            Tell(ViewInstance.Bar.Earn((int)points.Amount, origin), pass.Score - (int)points.Amount, pass.Score, tier.To).Forget();
        }
        catch (Exception failure) when (failure is RequestException or OperationCanceledException)
        {
            Wireframe.ShowMessage("missions_claim_failed", ToastMessageType.Error);
            Analytics.Send(new FailedClaim(
                report.InteractionId, report.MissionId, report.MissionType, report.Difficulty, report.IsSubscriptionOnly, report.MissionReward, report.MissionDay, report.IsOldMission));
        }
    }

    /// <summary>Shows a summary of the gain after the points have arrived, because the message covers the bar.</summary>
    /// <param name="goal">The score of the next tier before the gain; 0 if there was none.</param>
    private async Task Tell(Task arrival, int before, int score, int goal)
    {
        await arrival;
        if (goal > 0)
            Wireframe.ShowBattlePassMessage(Localize("battle_pass_title"), before, Math.Min(score, goal), goal, score >= goal);
    }

    [Handler] private void Replace(DailyMission row) => Screens.Open<ReplaceMissionsPopupViewController>(row.Mission).Forget();

    [Handler]
    private void GetPremium()
    {
        if (PremiumPass.IsForSale)
            PremiumPass.Offer().Forget();
        else
            PremiumPassWanted?.Invoke();
    }

    [Sample] private static void Sample(PlayerAccount account) => BattlePassSamples.Furnish(account);

    [AnalyticsEvent("ClaimMission")]
    private sealed record Claimed(string InteractionId, string MissionId, string MissionType, int Difficulty, bool IsSubscriptionOnly, string MissionReward, int MissionDay, bool IsOldMission);

    [AnalyticsEvent("FailedClaimMission")]
    private sealed record FailedClaim(string InteractionId, string MissionId, string MissionType, int Difficulty, bool IsSubscriptionOnly, string MissionReward, int MissionDay, bool IsOldMission);
}

/// <summary>The missions of a day, and the bar to which their points fly.</summary>
public sealed partial class MissionsView : TabView
{
    [Part] public BattlePassBar Bar { get; private set; } = null!;

    /// <summary>Where the reward of a mission is shown.</summary>
    public Component FindReward(DailyMission mission) => GetComponentsInChildren<MissionCellView>().First(cell => cell.Mission == mission).Reward;
}

/// <summary>A mission, as a row shows it. It follows the player's progress.</summary>
public sealed partial class DailyMission(string id)
{
    private static readonly Color Emphasis = Color.Parse("#f2662b");

    [Dependency] private static partial MetagameCacheCollection Caches { get; }
    [Dependency] private static partial RewardPictures Pictures { get; }

    /// <summary>The mission in its present state. After the account has dropped it, the last known state.</summary>
    public MetagameMission Mission => field = MissionRules.Find(Caches.Account, id) ?? field!;

    [Bind] public string Title => Mission.GetMissionNameLocalizedWithColor(Emphasis);
    [Bind] public string Amount => $"+{Reward.Amount}";
    [Bind] public Sprite? Picture => Pictures.Find(Reward);
    [Bind] public float Score => Math.Min(Mission.Score, Goal);
    [Bind] public float Goal => Math.Max(Mission.ScoreToComplete, 1);
    [Bind] public string Progress => Mission.ScoreToComplete > 0 ? $"{(int)Score:N0}/{(int)Goal:N0}" : Localize("done");
    [Bind] public IReadOnlyList<int> Stars => [.. Enumerable.Range(0, Mission.Difficulty + 1)];

    [Bind] public bool IsForSubscribers => Mission.IsSubscriberOnly;
    [Bind] public bool NeedsPremium => !IsCollected && Mission.IsSubscriberOnly && !Caches.SubscriptionCache.IsSubscriber;

    /// <summary>Whether it is an unfinished mission of yesterday. It is dimmed for players who are not subscribers, although it still counts.</summary>
    [Bind] public bool IsLate => IsOpen && Mission.IsOlderMission && !Caches.SubscriptionCache.IsSubscriber;

    [Bind] public bool IsCollected => Mission.Claimed;
    [Bind] public bool CanCollect => MissionRules.CanClaim(Mission, Caches.Clock.Now());
    [Bind] public bool IsOpen => !Mission.IsDone && !IsCollected && !NeedsPremium;

    /// <summary>Size of the progress bar, which is longer without a button beside it.</summary>
    [Bind] public Vector2 BarSize => new(IsOpen && !CanReplace ? 1160 : 800, 54);

    [Bind] public bool CanReplace => IsOpen && Caches.SubscriptionCache.IsSubscriber;

    /// <summary>Points for the battle pass, or gold once it is complete. A collected mission keeps the reward that it has brought.</summary>
    private Reward Reward => Mission.Claimed && field is { } collected ? collected : field = RewardPictures.Foresee(Mission.Reward);
}

/// <summary>A mission with its reward and the player's progress: <c>&lt;MissionCellView mission="{this}"/&gt;</c>.</summary>
public sealed partial class MissionCellView : UiBehaviour
{
    [Part] public RectTransform Reward { get; private set; } = null!;

    [Bind] public partial DailyMission? Mission { get; set; }

    [Field] public ObjectEvent OnCollect { get; private set; } = new();
    [Field] public ObjectEvent OnReplace { get; private set; } = new();
    [Field] public ObjectEvent OnGetPremium { get; private set; } = new();

    [Handler] private void RaiseCollect() => OnCollect.Invoke();
    [Handler] private void RaiseReplace() => OnReplace.Invoke();
    [Handler] private void RaiseGetPremium() => OnGetPremium.Invoke();
}
