using Engine.Ui;
using Game.Account;
using Game.Account.AbTests;
using Game.Account.Ads;
using Game.Account.Rewards;
using Game.Account.Routes;
using Game.Account.Tutorials;
using Game.Metagame;
using Game.Metagame.Ads;
using Game.Metagame.Rewards;
using Game.Platform.Ads;
using Game.Platform.Clock;
using Game.Platform.Preferences;
using Game.Platform.Reporting;
using Game.Platform.Sound;
using Game.Platform.Texts;
using Game.Screens.Navigation;
using Game.Screens.Rewards;
using Game.Screens.StatusBar;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Ads;

/// <summary>A road of ads: each ad that the player watches brings the next reward, and the last reward is the best.</summary>
[Screen, ShowsWallet]
public sealed partial class AdsPopupViewController : PopupController<AdsPopupView>
{
    private const float StepSeconds = 0.6f, LastStepSeconds = 0.75f;

    /// <summary>Time for the player to see the tick of a step before the reward covers it.</summary>
    private const float SecondsToSeeTick = 0.2f;

    /// <summary>The distance from a step at which the bar seems to have reached it.</summary>
    private const float Near = 0.02f;

    private readonly Derived<IReadOnlyList<AdsStep>> _steps;
    private Reaction<int>? _following;
    private Tween _moving;
    private bool _isLeaving;

    public AdsPopupViewController() => _steps = new(() => [.. ListSteps()]);

    [Dependency] private static partial MetagameCacheCollection Caches { get; }
    [Dependency] private static partial AdsSystem AdsSystem { get; }
    [Dependency] private static partial MetagameAdsClient Client { get; }
    [Dependency] private partial AdOffers AdOffers { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial WalletController Wallet { get; }

    /// <summary>Whether the player has finished the tutorial and the road is switched on.</summary>
    public static bool IsOpen => Caches.Account.IsAbTestFeatureOn("ads_road_enabled") && TutorialRules.GetStep(Caches.Account) == MetagameTutorialStepType.Complete
        && Caches.FeatureToggleCache.FeatureStatus.Ads && Ads.ActiveRoad != null;

    /// <summary>Whether an ad can be watched now.</summary>
    public static bool HasAd => IsOpen && Ads.CanWatchAd && AdsSystem.IsReady(AdPlacement.YarvoTV);

    /// <summary>Whether an ad can be watched for rewards that the player has not seen yet.</summary>
    public static bool HasNews => HasAd && PlayerPreferences.SeenAdsRoad != Ads.ActiveRoad!.StartsAt;

    [Bind] public IReadOnlyList<AdsStep> Steps => _steps.Value;

    /// <summary>The last step that the player has finished, counted from 0; -1 before the first.</summary>
    [Bind] public int Reached => Ads.AmountOfWatchedAds - 1;

    /// <summary>The end of the bar on the road, which moves to a step after its ad.</summary>
    [Bind] public partial float Place { get; private set; } = -1;

    /// <summary>The last step that the bar has reached. Its tick appears with the bar.</summary>
    public int Ticked => (int)MathF.Floor(Place + Near);

    /// <summary>The step whose reward the next ad brings.</summary>
    [Bind] public int Next => Math.Min(Reached + 1, LastStep);

    [Bind] public bool HasReached => Place > 0;
    [Bind] public int LastStep => Steps.Count - 1;
    [Bind] public bool CanWatch => Ads.CanWatchAd && AdsSystem.IsReady(AdPlacement.YarvoTV) && !IsWaiting;
    [Bind] public bool CannotWatch => !CanWatch;

    [Bind, TextKey] public string MessageKey => (Ads is { IsUpdated: true, CanWatchAd: false } ? Ads.ConfigSpec?.WaitToWatchMessageKey : Ads.ConfigSpec?.WatchMessageKey) ?? "";

    [Bind]
    public string TimeLeft => Ads is { ActiveRoad: { } road, ConfigSpec: { } spec }
        ? Localize(Ads.CanWatchAd ? spec.ResetInMessageKey : spec.AvailableInMessageKey, TimeTexts.PrettyStringFromSeconds(road.GetRemainingTime(Caches.Clock.Now())))
        : "";

    /// <summary>Names the reward that makes it worthwhile to go on.</summary>
    [Bind, TextKey]
    public string PromiseKey => Ads.TooltipRewards is [{ Category: RewardCategory.Character }, ..] ? "chance_to_get_a_new_char" : "amazing_rewards_await_you";

    /// <summary>Whether a request to the server is unanswered.</summary>
    [Bind] public partial bool IsWaiting { get; private set; }

    private static MetagameAdsCache Ads => Caches.AdsCache;

    /// <summary>Asks the server how many ads the player has watched, if the cache does not know yet.</summary>
    public static async Task Refresh()
    {
        if (!IsOpen || Ads.IsUpdated)
            return;

        try
        {
            await Client.GetPlayerAdsInfo();
        }
        catch (RequestException refusal)
        {
            Log.Warning($"Nobody knows how many ads were watched: {refusal.Message}");
        }
    }

    protected override void Present()
    {
        base.Present();
        SoundsManager.Play(SoundType.YarvoTVIn, ViewInstance.SceneObject);
        AdOffers.Offer(AdPlacement.YarvoTV, OriginalLocation);
        PlayerPreferences.SeenAdsRoad = Ads.ActiveRoad?.StartsAt ?? 0;
        _following = new Reaction<int>(null, () => Reached, Follow);
        Begin().Forget();
    }

    protected override void Dismiss()
    {
        Analytics.StopInteraction();
        _following?.Dispose();
        _moving.Kill();
        base.Dismiss();
    }

    /// <summary>Keeps the player here until the reward for a watched ad has arrived.</summary>
    protected override void OnBackPressed()
    {
        if (AdsSystem.IsWatchingAd || AdsSystem.IsWaitingReward || _isLeaving)
            return;

        _isLeaving = true;
        SoundsManager.Play(SoundType.YarvoTVOut, ViewInstance.SceneObject);
        base.OnBackPressed();
    }

    /// <summary>Moves the bar to the reached step: slowly after an ad, and at once if the server has told the number of ads or a new road has begun.</summary>
    private void Follow(int reached)
    {
        _moving.Kill();
        if (!AdsSystem.IsWaitingReward || reached <= Place)
        {
            Place = reached;
            return;
        }

        _moving = Tween.Value(Place, reached, GetSeconds(reached), place => Place = place).Ease(reached == LastStep ? Ease.InExpo : Ease.OutExpo).For(ViewInstance);
    }

    /// <summary>How long the bar takes to a step.</summary>
    private float GetSeconds(int step) => step == LastStep ? LastStepSeconds : StepSeconds;

    [Handler] private void Watch() => WatchAd().Forget();

    /// <summary>Opens a tooltip about the reward of a step.</summary>
    [Handler]
    private void Explain(AdsStep step)
    {
        var target = ViewInstance.FindStep(step);
        if (step.Pool.Count > 0)
            TooltipView.Explain<GambleChestContent>(target, chances => chances.Rewards = step.Pool, AnchorType.Left, autoClose: false);
        else
            TooltipView.Explain(target, step.Reward.GetLocalizedName(), step.Reward.GetLocalizedTip());
    }

    /// <summary>Claims the reward of an ad that was watched before the program ended.</summary>
    private async Task Begin()
    {
        if (AdOffers.IsRewardDue(AdPlacement.YarvoTV))
        {
            await Claim();
            return;
        }

        IsWaiting = !Ads.IsUpdated;
        try
        {
            await Refresh();
        }
        finally
        {
            IsWaiting = false;
        }
    }

    private async Task WatchAd()
    {
        if (AdsSystem.IsWatchingAd || AdsSystem.IsWaitingReward || IsWaiting)
            return;

        if (!Ads.CanWatchAd && !AdOffers.IsRewardDue(AdPlacement.YarvoTV))
        {
            Wireframe.ShowMessage("err_ads_limit_reached", ToastMessageType.Error);
            return;
        }

        if (await AdOffers.Earn(AdPlacement.YarvoTV))
            await Claim();
    }

    private async Task Claim()
    {
        (IsWaiting, AdsSystem.IsWaitingReward) = (true, true);
        try
        {
            if (await AdOffers.Collect(AdPlacement.YarvoTV, Client.WatchAd, "watch ads road ad") is not var (collected, isFromLastRoad))
                return;

            IsWaiting = false;
            if (isFromLastRoad)
                Wireframe.ShowMessage("collected_reward_from_previous_road", ToastMessageType.Confirmation);

            await Show(collected);
        }
        finally
        {
            IsWaiting = AdsSystem.IsWaitingReward = false;
        }
    }

    private async Task Show(CollectedRewards collected)
    {
        var rewards = collected.Rewards;
        if (rewards is [{ IsCurrency: true }])
        {
            Wallet.Earn(rewards, ViewInstance.Exists() ? ViewInstance.FindStep(Steps.ElementAtOrDefault(Reached)) : null);
            return;
        }

        using var gain = Wallet.Hold(rewards);
        if (!ViewInstance.Exists())
            return;

        await GameTask.Delay(GetSeconds(Reached) + SecondsToSeeTick);
        if (!ViewInstance.Exists())
            return;

        AdsSystem.IsWaitingReward = false;
        await Present<RewardViewController>(new RewardReveal(collected, "ads"));
        gain.Fly();
    }

    private IEnumerable<AdsStep> ListSteps()
    {
        if (Ads.ActiveRoad is not { } road)
            yield break;

        var (account, league) = (Caches.Account, Caches.PlayerCache.League);
        for (var i = 0; i < road.Spec.AdsRewards.Count; i++)
        {
            var step = road.Spec.AdsRewards[i];
            var reward = AdsRules.OfLeague(account, step.Reward, step.AmountByLeague);
            var pool = account.Config.ChestConfig.GetGambleChestSpec(reward.Type, league)?.RewardsPool;
            yield return new AdsStep(this, i, reward, step.Highlight || i == road.Spec.AdsRewards.Count - 1, pool ?? []);
        }
    }

    [Sample]
    private static void Sample(PlayerAccount account)
    {
        TutorialRules.Set(account, MetagameTutorialStepType.Complete);
        account.AbTests.Data.Groups["ads_road_enabled"] = "true";
        account.Player.Data.League = 3;
        account.Wallet.EarnGold(1250);
        account.Wallet.EarnGems(80);
        account.Get<DataFeatureStatus>().Replace(new DataFeatureStatus { Ads = true });
        AdsRules.SetWatched(account, 2, Caches.Clock.Now());
        Ads.UpdateCache(account.Ads.Data);
    }
}

/// <summary>The reward of one ad of the road.</summary>
/// <param name="IsSpecial">Whether the reward is better than most.</param>
/// <param name="Pool">The possible contents of a chest; empty for a certain reward.</param>
public sealed partial record AdsStep(AdsPopupViewController Road, int Index, Reward Reward, bool IsSpecial, IReadOnlyList<GambleReward> Pool)
{
    /// <summary>How long each possible reward of a chest is shown.</summary>
    private const int SecondsToTempt = 2;

    [Dependency] private static partial MetagameAdsCache Ads { get; }
    [Dependency] private static partial SafeClock Clock { get; }

    [Bind] public int Number => Index + 1;
    [Bind] public bool IsDone => Index <= Road.Ticked;
    [Bind] public bool IsNext => Index == Road.Ticked + 1;
    [Bind] public bool IsPlain => !IsSpecial;

    /// <summary>The best possible contents of the chest, shown one after the other; none for a certain reward.</summary>
    [Bind] public Reward? Temptation => Pool.Count > 0 && !IsDone && Ads.TooltipRewards is { Count: > 0 } best ? best[(int)(Clock.Now() / SecondsToTempt % best.Count)] : null;
}
