using Game.Account.Ads;
using Game.Account.Routes;
using Game.Metagame.Connection;
using Game.Metagame.Rewards;
using Protos;

namespace Game.Metagame.Ads;

/// <summary>Claims rewards for watching ads.</summary>
[Listens]
public sealed partial class MetagameAdsClient : IDisposable
{
    private const double SecondsOfAd = 8, MaxDelaySeconds = 0.5;

    private readonly MetagameRewardClient _rewards = new();

    /// <summary>The request that reports the start of the last ad. Without it, the server gives no reward.</summary>
    private Task _beginning = Task.CompletedTask;

    /// <summary>The time at which the server counts the last ad as watched, if the
    /// report of its start was late; in seconds of the unscaled clock.</summary>
    private double _countsAt;

    /// <summary>The number of the login during which the last ad began.</summary>
    private int? _watchedAt;

    public MetagameAdsClient()
    {
        Pushes.Subscribe(IAds.SegmentReceived, segment => Cache.OnReceiveAdsSegment(segment));
        Pushes.Subscribe(IAds.CanMultiplyRewards, offer => Cache.UpdateMultiplyRewards(offer));
        Pushes.Subscribe(IAds.CanUseLuckySpin, offer => Cache.UpdateLuckySpin(offer));
    }

    [Dependency] private static partial IMetagameClient Pushes { get; }
    [Dependency] private static partial IAds Ads { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial AccountRefresh Account { get; }
    [Dependency] private partial InFlight InFlight { get; }

    private MetagameAdsCache Cache => Caches.AdsCache;

    /// <exception cref="RequestException">The server refused.</exception>
    public async Task GetPlayerAdsInfo() => Cache.UpdateCache(await Ads.GetPlayerAdsInfo());

    public void StartWatchingAd()
    {
        _watchedAt = Caches.Logins;
        _beginning = Begin();
        _beginning.Forget();
    }

    /// <summary>Asks the server whether ads can multiply rewards and turn the lucky wheel. The answers arrive as pushes.</summary>
    public void RequestMultiplyRewardsUsingAds() => Ads.RequestMultiplyRewardsUsingAds().Forget();

    /// <summary>Claims the road's reward for an ad, or claims an earlier reward again whose answer was lost.</summary>
    /// <returns>The rewards, and whether they come from a road that has ended.</returns>
    /// <exception cref="RequestException">The server refused.</exception>
    public Task<(CollectedRewards Collected, bool IsFromLastRoad)> WatchAd() => InFlight.Once(new RoadReward(), async () =>
    {
        // The answer may repeat a reward that the account already contains since the last login. Then its number of ads is not higher.
        await TellOfAd();
        await GetPlayerAdsInfo();
        var answer = await Ads.WatchAd();
        var isKnown = answer.AmountOfWatchedAds <= Cache.AmountOfWatchedAds;
        if (!isKnown)
            AdsRules.SetWatched(Caches.Account, answer.AmountOfWatchedAds, Caches.Clock.Now());

        return (isKnown ? _rewards.Recognize(answer.Rewards) : _rewards.AddRewardsToCaches(Caches, answer.Rewards), answer.AmountOfWatchedAds == 0 || answer.AdsRewardRoadStartsAt != Cache.ActiveRoad?.StartsAt);
    });

    /// <summary>Multiplies the gold of the last match.</summary>
    /// <param name="gold">The total gold of the match.</param>
    /// <returns>The factor.</returns>
    /// <exception cref="RequestException">The server refused.</exception>
    public Task<int> MultiplyRewardsUsingAds(string matchId, int gold) => InFlight.Once(new MultipliedMatch(matchId), async () =>
    {
        await TellOfAd();
        var multiplier = (await Ads.MultiplyRewardsUsingAd(new AdsMultiplyRewardsArgs { MatchId = matchId })).Multiplier;
        _rewards.Book(() => Caches.Account.Wallet.EarnGold((multiplier - 1) * gold));
        return multiplier;
    });

    /// <summary>Shortens the unlocking of a chest.</summary>
    /// <exception cref="RequestException">The server refused.</exception>
    public Task SpeedUpCrateUsingAds(int slot) => InFlight.Once(new SoonerChest(slot), async () =>
    {
        await TellOfAd();
        await Ads.SpeedUpCrateUsingAds(new AdsSpeedUpCrateArgs { Slot = slot });
        CrateAdRules.SpeedUp(Caches.Account, slot, Caches.Clock.Now());
    });

    /// <summary>Turns the lucky wheel, or returns an earlier prize again whose answer was lost.</summary>
    /// <returns>The slice at which the wheel stops, and the rewards.</returns>
    /// <exception cref="RequestException">The server refused.</exception>
    public Task<(int Slice, CollectedRewards Collected)> RequestLuckySpinRewards() => InFlight.Once(new LuckySpin(), async () =>
    {
        await TellOfAd();
        var answer = await Ads.ApplyLuckySpin();
        Cache.CanShowLuckySpin = false;
        Reward[] prize = answer.Reward == null ? [] : [answer.Reward];
        if (_watchedAt == Caches.Logins)
            return (answer.Index, _rewards.AddRewardsToCaches(Caches, prize));

        // If the player has logged in since the ad, the account may already contain the prize.
        await Account.Fetch();
        return (answer.Index, _rewards.Recognize(prize));
    });

    public void Dispose()
    {
        Pushes.Unsubscribe(IAds.SegmentReceived);
        Pushes.Unsubscribe(IAds.CanMultiplyRewards);
        Pushes.Unsubscribe(IAds.CanUseLuckySpin);
    }

    private async Task Begin()
    {
        var begin = Runtime.Current.Time.UnscaledNow;
        await Ads.StartWatchingAd();
        var now = Runtime.Current.Time.UnscaledNow;
        _countsAt = now - begin > MaxDelaySeconds ? now + SecondsOfAd : 0;
    }

    /// <summary>Reports the start of the ad again if the first report failed. Then waits until the server counts the ad as watched.</summary>
    private async Task TellOfAd()
    {
        try
        {
            await _beginning;
        }
        catch (Exception loss) when (loss is RequestException or OperationCanceledException)
        {
            await (_beginning = Begin());
            _countsAt = Runtime.Current.Time.UnscaledNow + SecondsOfAd;
        }

        if (_countsAt > Runtime.Current.Time.UnscaledNow)
            await GameTask.Delay(_countsAt - Runtime.Current.Time.UnscaledNow, Clock.Unscaled);
    }

    private sealed record RoadReward;

    private sealed record MultipliedMatch(string MatchId);

    private sealed record SoonerChest(int Slot);

    private sealed record LuckySpin;
}
