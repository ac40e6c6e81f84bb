using Engine.Ui;
using Game.Account;
using Game.Account.BattlePass;
using Game.Account.Routes;
using Game.Metagame;
using Game.Metagame.BattlePass;
using Game.Metagame.Rewards;
using Game.Platform.Preferences;
using Game.Platform.Reporting;
using Game.Platform.Texts;
using Game.Screens.Navigation;
using Game.Screens.Rewards;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.BattlePass;

/// <summary>The road of the season, on which players claim rewards for their points. One lane is for subscribers.</summary>
[Screen]
public sealed partial class BattlePassRoadViewController : TabViewController<BattlePassRoadView>
{
    /// <summary>Names the visit to this screen in analytics.</summary>
    internal const string Visit = "battle_pass_road";

    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial MetagameDataBattlePassRoadClient Client { get; }
    [Dependency] private partial PremiumPass PremiumPass { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial PlayerPreferencesVolatile Session { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial Screens Screens { get; }
    [Dependency] private partial RewardPresentation Presentation { get; }

    private readonly Derived<BattlePassTier?> _bigTier;
    private Reaction<string>? _season;
    private Reaction<bool>? _opening;
    private Reaction<Waiting>? _mailing;
    private bool _isOpeningReward;

    public BattlePassRoadViewController() => _bigTier = new(() => Road.FindBigTier(Middle));

    /// <summary>Replaced when another season begins.</summary>
    [Bind] public partial BattlePassRoadViewModel Road { get; private set; } = new();

    /// <summary>The special tier nearest to the visible part of the road.</summary>
    [Bind] public BattlePassTier? BigTier => _bigTier.Value;

    [Bind]
    public string PointsMissing => BigTier is { IsReached: false } tier ? Localize("battle_pass_points_missing", tier.Points - Road.ShownScore) : "";

    [Bind] public bool IsSubscriber => Caches.SubscriptionCache.IsSubscriber;
    [Bind] public bool CanSubscribe => PremiumPass.IsForSale;
    [Bind] public bool CanBuyTiers => BigTier is { IsReached: false } && BattlePassRules.GetMostPointsToBuy(Caches.Account, Caches.Clock.Now()) > 0;
    [Bind] public string PassTime => TimeTexts.PrettyStringFromSeconds(Math.Max(0, Caches.SubscriptionCache.SubscriptionRemainingTime));

    /// <summary>The tier in the middle of the visible part.</summary>
    [Bind] private partial int Middle { get; set; }

    private string Rewards => $"{Caches.BattlePassRoadCache.HasRewardsToCollect()}";

    protected override void Present()
    {
        base.Present();
        var pass = Caches.BattlePassRoadCache;
        Analytics.StartInteraction(Visit);
        this.ReportShow(Rewards, Visit);
        Analytics.Send(new Shown(
            Analytics.GetInteractionId(Visit), pass.FreeRewards.DescribeForAnalytics(), pass.PremiumRewards.DescribeForAnalytics(), pass.Score, pass.FreeClaimed, pass.PremiumClaimed, pass.HasRewardsToCollect()));
        Session.ScreenID = ScreenID.BattlePass;
        _season = new Reaction<string>(ViewInstance, () => Caches.BattlePassRoadCache.Id, _ => ShowRoad());
        _opening = new Reaction<bool>(ViewInstance, () => Road.GetOpenTier(isPremium: true) >= 0, ShowPremium);
        var before = default(Waiting);
        _mailing = new Reaction<Waiting>(ViewInstance, FindWaiting, now =>
        {
            TellOfMail(before, now);
            before = now;
        });
    }

    protected override void Dismiss()
    {
        _season?.Dispose();
        _opening?.Dispose();
        _mailing?.Dispose();
        this.ReportExit(Rewards, Visit);
        Analytics.StopInteraction(Visit);
        base.Dismiss();
    }

    protected override void SetupView()
    {
        base.SetupView();
        UpdateView();
    }

    protected override void UpdateView()
    {
        ViewInstance.LookAt(Road.Runner.IsHeld ? Road.Place : Road.GetGoal(), seconds: 0);
        CountPoints().Forget();
    }

    private void ShowRoad()
    {
        Road = new BattlePassRoadViewModel();
        Road.Hold();
        Middle = (int)Road.Place;
    }

    /// <summary>Scrolls to the first reward that a new premium pass has opened, which may lie far behind the player's position.</summary>
    private void ShowPremium(bool isOpen)
    {
        if (isOpen)
            ViewInstance.LookAt(Road.GetGoal());
    }

    private Waiting FindWaiting()
    {
        var (account, now) = (Caches.Account, Caches.Clock.Now());
        return new(Caches.BattlePassRoadCache.Id, IsSubscriber, BattlePassRules.FindOpenTier(account, isPremium: false, now) != null, BattlePassRules.FindOpenTier(account, isPremium: true, now) != null);
    }

    /// <summary>Tells the player where the rewards are that have just gone from the road, because the season or the premium pass has ended.</summary>
    private void TellOfMail(Waiting before, Waiting now)
    {
        if (before.Pass != now.Pass && (before.IsFree || before.IsPremium))
            Wireframe.ShowMessage("battle_pass_over", ToastMessageType.Confirmation);
        else if (before.IsPremium && !now.IsSubscriber)
            Wireframe.ShowMessage("premium_pass_over", ToastMessageType.Confirmation);
    }

    /// <summary>Moves the player's figure along the newly won points, and then scrolls to the next reward to claim.</summary>
    private async Task CountPoints()
    {
        var road = Road;
        if (!road.Runner.IsHeld)
            return;

        await ViewInstance.Follow(road.Runner);
        if (ViewInstance.Exists() && road == Road)
            ViewInstance.LookAt(road.GetGoal());
    }

    [Handler] private void LookNear(int tier) => Middle = tier;
    [Handler] private void ReturnToPlayer() => ViewInstance.LookAt(Road.Place);
    [Handler] private void CollectPremium(BattlePassTier tier) => Take(tier.Premium!).Forget();
    [Handler] private void CollectFree(BattlePassTier tier) => Take(tier.Free!).Forget();

    /// <summary>Claims a reward, and then the following ones of its lane until the player stops or a claim fails.</summary>
    private async Task Take(BattlePassRoadRewardModel reward)
    {
        while (await Collect(reward) && Road.GetOpenTier(reward.IsPremium) is >= 0 and var next)
            reward = (reward.IsPremium ? Road.Tiers[next].Premium : Road.Tiers[next].Free)!;
    }

    /// <returns>Whether to claim the next reward of the lane.</returns>
    private async Task<bool> Collect(BattlePassRoadRewardModel reward)
    {
        if (_isOpeningReward || !reward.IsReady)
            return false;

        _isOpeningReward = true;
        try
        {
            this.ReportClick(reward.IsPremium ? "AttemptSubscriberClaimBattlePassReward" : "AttemptClaimBattlePassReward", new[] { reward.Reward! }.DescribeForAnalytics(), Visit);
            var collected = await Client.Claim(reward.IsPremium);
            if (collected.Rewards.Count == 0)
                return false;

            Report(reward, collected.Rewards);
            var goesOn = await Presentation.Show(collected, "battlepass");
            if (!ViewInstance.Exists())
                return false;

            ViewInstance.LookAt(Road.GetGoal(reward.IsPremium ? LastCollectedEnum.Premium : LastCollectedEnum.Free));
            return goesOn;
        }
        catch (Exception failure) when (failure is RequestException or OperationCanceledException)
        {
            // The reward stays claimable; the next connection loads the true account.
            Wireframe.ShowMessage("error_message", ToastMessageType.Error);
            return false;
        }
        finally
        {
            _isOpeningReward = false;
        }
    }

    /// <summary>Sells points. Afterwards the player's figure moves along the road as far as they reach.</summary>
    [Handler]
    private async Task UnlockTier()
    {
        this.ReportClick("UnlockTierButton", interaction: Visit);
        Road.Runner.Stay();
        await Screens.Open<BattlePassPointPopupController>();
        Road.Hold();
        if (!Road.Runner.IsHeld || !ViewInstance.Exists())
            return;

        await ViewInstance.Travel(Road.Place);
        await CountPoints();
    }

    [Handler]
    private void GetPremiumPass()
    {
        this.ReportClick("GetPremiumPassButton", interaction: Visit);
        PremiumPass.Offer().Forget();
    }

    private void Report(BattlePassRoadRewardModel reward, IReadOnlyList<Reward> rewards)
    {
        var (interaction, got) = (Analytics.GetInteractionId(Visit), rewards.DescribeForAnalytics());
        if (reward.IsPremium)
            Analytics.Send(new ClaimedAsSubscriber(interaction, got, reward.Index));
        else
            Analytics.Send(new Claimed(interaction, got, reward.Index));
    }

    [Sample] private static void Sample(PlayerAccount account) => BattlePassSamples.Furnish(account);

    /// <summary>Which lanes of a battle pass have rewards that the player can claim.</summary>
    private readonly record struct Waiting(string Pass, bool IsSubscriber, bool IsFree, bool IsPremium);

    [AnalyticsEvent("ShowBattlePassRoad")]
    private sealed record Shown(string InteractionId, string FreeRewards, string PremiumRewards, int Score, int LastFreeClaimed, int LastPremiumClaimed, bool HasRewardAvailable);

    [AnalyticsEvent("ClaimBattlePassReward")]
    private sealed record Claimed(string InteractionId, string Reward, int NodeId);

    [AnalyticsEvent("SubscriberClaimBattlePassReward")]
    private sealed record ClaimedAsSubscriber(string InteractionId, string Reward, int NodeId);
}
