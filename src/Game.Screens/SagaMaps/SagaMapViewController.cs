using Engine.Ui;
using Game.Account;
using Game.Account.Rewards;
using Game.Account.Routes;
using Game.Account.SagaMaps;
using Game.Metagame;
using Game.Metagame.Connection;
using Game.Metagame.Rewards;
using Game.Metagame.SagaMaps;
using Game.Platform.Texts;
using Game.Screens.Measurements;
using Game.Screens.Navigation;
using Game.Screens.Rewards;
using Game.Screens.StatusBar;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.SagaMaps;

/// <summary>The saga map, a series of levels for one season. Their missions bring stars, which unlock further levels.</summary>
[Screen, Page, Absorbing, ShowsWallet(WalletPanels.None), Measured(Segment = "SagaMapView")]
public sealed partial class SagaMapViewController : ViewControllerImplementation<SagaMapView>
{
    internal const string Placement = "SagaMap";

    private const float SecondsToScroll = 0.3f;
    private const double SecondsBetweenTaps = 2, SecondsAfterLevel = 0.1;

    /// <summary>Seconds for which the player sees the stones light up before the rewards show.</summary>
    private const double SecondsOfWay = 1.5;

    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial MetagameSagaMapClient Client { get; }
    [Dependency] private partial AccountRefresh Truth { get; }
    [Dependency] private partial SagaMapReports Reports { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial WalletController Wallet { get; }
    [Dependency] private partial Screens Screens { get; }
    [Dependency] private partial Menus Menus { get; }

    /// <summary>The time until which levels ignore taps.</summary>
    private double _tapsFrom;

    /// <summary>Whether the counter keeps the old number of stars until the player has seen the claimed rewards.</summary>
    private bool _areStarsHeld;

    /// <summary>Whether the map shows a message. Others wait until the player has closed it.</summary>
    private bool _isTelling;

    private int _lastLevel;

    [Bind] public partial IReadOnlyList<SagaMapLevelViewModel> Levels { get; private set; } = [];
    [Bind] public partial int Stars { get; private set; }
    [Bind] public partial int TotalStars { get; private set; }
    [Bind] public partial long EndsAt { get; private set; }
    [Bind] public partial Reward? TopReward { get; private set; }

    /// <summary>Whether all levels are complete, and the final reward can be claimed.</summary>
    [Bind] public partial bool CanCollect { get; private set; }

    /// <summary>Whether the player has tapped the final reward to read about it.</summary>
    [Bind] public partial bool IsExplained { get; private set; }

    [Bind] public bool IsAvailable => Levels.Count > 0;
    [Bind, TextKey] public string TopRewardKey => CanCollect ? "congratulation_its_yours" : "saga_map_top_reward_description";
    [Bind] public bool HasBalloon => CanCollect || IsExplained;

    private MetagameSagaMapCache Cache => Caches.SagaMapCache;

    protected override void Present()
    {
        base.Present();
        IsExplained = false;
        Setup(isFirst: true);
        Cache.AddCacheObserverCallback(OnSagaMapCacheChanged);
        if (Cache.IsExpired)
            Fetch().Forget();
        else
            Reports.Enter();
    }

    protected override void AfterEnter()
    {
        base.AfterEnter();
        Tell().Forget();
    }

    protected override void Dismiss()
    {
        Cache.RemoveObserverCallback(OnSagaMapCacheChanged);
        base.Dismiss();
    }

    private void OnSagaMapCacheChanged(IMetagameCache cache)
    {
        // The map is updated once the player has closed the level and seen its rewards.
        if (_areStarsHeld)
            return;

        Setup(isFirst: false);
        Tell().Forget();
    }

    private void Setup(bool isFirst)
    {
        if (Cache.IsExpired)
        {
            // On a map that is already open, the player is told first that it has ended.
            if (isFirst)
                (Levels, TopReward, CanCollect, EndsAt) = ([], null, false, 0);

            return;
        }

        var map = Cache.Map!;
        var news = Cache.LastLevelsUnlocked;
        Levels = [.. map.LevelsSorted.Select(level => SagaMapLevelViewModel.Of(map, level, news))];

        // The map is still valid in the second of its expiration. Only then does the server make the next one.
        (TotalStars, EndsAt) = (map.TotalStars, map.Expiration.Seconds + 1);
        (TopReward, CanCollect) = (map.Completed ? null : map.TopReward, map.ReadyToClaimTopReward);
        if (!_areStarsHeld)
            Stars = map.Stars;

        if (isFirst)
            ViewInstance.Land.ScrollToLevel(map.CurrentLevel, seconds: 0);

        if (_lastLevel > 0 && _lastLevel != map.CurrentLevel)
            Reports.StartNode();

        _lastLevel = map.CurrentLevel;
    }

    /// <summary>
    /// Shows messages one after the other: rewards that were left on the last map, or an explanation of this one. The season may end while the
    /// player reads them.
    /// </summary>
    private async Task Tell()
    {
        if (_isTelling || _areStarsHeld || !IsOnTop)
            return;

        if (Cache.IsExpired)
        {
            await End();
            return;
        }

        await Say(async () =>
        {
            if (Cache.Map!.HasUnclaimedRewardsFromPreviousSagaMap)
                await CollectLeftRewards();

            if (IsOnTop && Cache is { IsExpired: false, Map.HasUnclaimedRewardsFromPreviousSagaMap: false, WasCurrentRulesPopupShown: false })
                await Screens.Open<SagaMapRulePopupController>();
        });
        if (Cache.IsExpired)
            await End();
    }

    private async Task Say(Func<Task> say)
    {
        _isTelling = true;
        try
        {
            await say();
        }
        finally
        {
            _isTelling = false;
        }
    }

    private bool IsOnTop => ViewInstance.Exists() && ViewInstance.SceneObject.ActiveInHierarchy && GetTopMostViewController() == this;

    private async Task CollectLeftRewards()
    {
        var isWanted = false;
        await Screens.Tell("saga_map_rewards_waiting", "saga_map_forgot_claim_rewards", new PopupButton("button_collect_rewards", PrimaryButtonType.Yellow) { Pressed = () => isWanted = true }, "you_have_rewards_to_claim");
        if (isWanted && await Claim(Client.ClaimExpiredSagaMapRewards()) is { } collected)
            await Show(collected);
    }

    /// <summary>Tells the player that the season has ended while the map is open.</summary>
    [Handler]
    private async Task End()
    {
        // Claimed rewards show first.
        if (_isTelling || !IsAvailable || GetTopMostViewController() is SagaMapLevelPopupController { IsWaiting: true })
            return;

        await Say(async () =>
        {
            // An open level belongs to the old map. Other screens on top, such as a payment, go on.
            if (GetTopMostViewController() is SagaMapLevelPopupController or SagaMapRulePopupController)
                BackViewController();

            await Screens.Tell("journey_complete", "saga_map_season_end", new PopupButton("got_it", PrimaryButtonType.Blue), "stay_tuned");
        });

        // No level can be opened until the next map has come.
        Setup(isFirst: true);
        await Fetch();
    }

    private async Task Fetch()
    {
        try
        {
            await Client.GetSagaMap();
        }
        catch (Exception failure) when (failure is RequestException or OperationCanceledException)
        {
            Wireframe.ShowMessage("error_connection_message", ToastMessageType.Error);
        }

        if (!IsPresent)
            return;

        if (Cache.IsExpired)
        {
            Menus.Back();
            return;
        }

        Setup(isFirst: true);
        Reports.Enter();
        await Tell();
    }

    [Handler] private void Open(SagaMapLevelViewModel level) => OpenLevel(level.Level).Forget();

    /// <summary>Opens the missions of a level, and then celebrates the rewards that the player has claimed there.</summary>
    public async Task OpenLevel(int level)
    {
        var now = Runtime.Current.Time.UnscaledNow;
        if (now < _tapsFrom || !IsOnTop)
            return;

        (_tapsFrom, _areStarsHeld, IsExplained) = (now + SecondsBetweenTaps, true, false);
        ViewInstance.Land.ScrollToLevel(level, SecondsToScroll);
        var before = Stars;
        var popup = await Screens.Open<SagaMapLevelPopupController>(level, popup => popup.Height = ViewInstance.Land.FindHeight(level));
        _tapsFrom = Runtime.Current.Time.UnscaledNow + SecondsAfterLevel;
        if (ViewInstance.Exists())
            Setup(isFirst: false);

        if (popup?.Loot is { } loot)
            await Say(() => Celebrate(level, loot, before));

        _areStarsHeld = false;
        await Tell();
    }

    /// <summary>Lights up the stones to a new level, shows the rewards, and then lets the stars fly to their counter.</summary>
    private async Task Celebrate(int level, CollectedRewards loot, int before)
    {
        using (InputBlock.OutsideMatches())
            await GameTask.Delay(SecondsOfWay);

        var stars = (Cache.Map?.Stars ?? before) - before;
        await Show(stars > 0 ? loot with { Rewards = [.. loot.Rewards, new Reward { Category = RewardCategory.Currency, Type = ProtoRewardExtension.SagaMapStar, Amount = (uint)stars }] } : loot);
        if (stars > 0 && ViewInstance.Exists() && !Cache.IsExpired)
            ViewInstance.AnimStars(level, before, before + stars, count => Stars = count);
    }

    private async Task Show(CollectedRewards collected)
    {
        using var gain = Wallet.Hold(collected.Rewards);
        await Screens.Open<RewardViewController>(new RewardReveal(collected, Placement));
        gain.Fly();
    }

    [Handler] private void ExplainRules() => Screens.Open<SagaMapRulePopupController>().Forget();

    /// <summary>Explains the final reward, or claims it.</summary>
    [Handler]
    private async Task TouchTopReward()
    {
        if (!CanCollect)
            IsExplained = !IsExplained;
        else if (!_isTelling)
        {
            await Say(async () =>
            {
                if (await Claim(Client.ClaimTopReward()) is not { } collected)
                    return;

                Setup(isFirst: false);
                await Show(collected);
            });
            await Tell();
        }
    }

    /// <returns>Null if the reward could not be claimed.</returns>
    private async Task<T?> Claim<T>(Task<T> claim) where T : CollectedRewards
    {
        try
        {
            return await claim;
        }
        catch (RequestException refusal) when (refusal.IsRefusal)
        {
            // The player has claimed the reward on another device.
            Wireframe.ShowMessage("claim_reward_already_claimed", ToastMessageType.Confirmation);
            await Task.WhenAny(Truth.Fetch());
            return null;
        }
        catch (Exception failure) when (failure is RequestException or OperationCanceledException)
        {
            Wireframe.ShowMessage("error_connection_message", ToastMessageType.Error);
            return null;
        }
    }

    [Sample] private static void Sample(PlayerAccount account) => SagaMapSamples.Furnish(account);
}
