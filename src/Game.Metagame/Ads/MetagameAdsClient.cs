using Game.Account.Ads;
using Game.Account.Routes;
using Game.Metagame.Connection;
using Game.Metagame.Rewards;
using Protos;

namespace Game.Metagame.Ads;

/// <summary>Fetches what the player gets for watching ads.</summary>
[Listens]
public sealed partial class MetagameAdsClient : IDisposable
{
    private const double SecondsOfAd = 8, MostDelay = 0.5;

    private readonly MetagameRewardClient _rewards = new();

    /// <summary>The word that an ad begins, without which the server gives nothing for it.</summary>
    private Task _beginning = Task.CompletedTask;

    /// <summary>When the server, which has heard late of the last ad, takes it for watched.</summary>
    private double _countsAt;

    /// <summary>The login at which the last ad began.</summary>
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

    /// <summary>Asks whether ads multiply rewards, and turn the lucky wheel. The answers come later.</summary>
    public void RequestMultiplyRewardsUsingAds() => Ads.RequestMultiplyRewardsUsingAds().Forget();

    /// <summary>Fetches the road's reward for an ad, also for one whose reward did not arrive before.</summary>
    /// <returns>What the player has got, and whether it is from a road that is over.</returns>
    /// <exception cref="RequestException">The server refused.</exception>
    public Task<(CollectedRewards Collected, bool IsFromLastRoad)> WatchAd() => InFlight.Once(new RoadReward(), async () =>
    {
        // The answer may be that of an ad whose reward the last login has brought already: it does not raise the number then.
        await TellOfAd();
        await GetPlayerAdsInfo();
        var answer = await Ads.WatchAd();
        var isKnown = answer.AmountOfWatchedAds <= Cache.AmountOfWatchedAds;
        if (!isKnown)
            AdsRules.SetWatched(Caches.Account, answer.AmountOfWatchedAds, Caches.Clock.Now());

        return (isKnown ? _rewards.Recognize(answer.Rewards) : _rewards.AddRewardsToCaches(Caches, answer.Rewards), answer.AmountOfWatchedAds == 0 || answer.AdsRewardRoadStartsAt != Cache.ActiveRoad?.StartsAt);
    });

    /// <summary>Multiplies the gold of the last match.</summary>
    /// <param name="gold">What it has brought altogether.</param>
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

    /// <summary>Turns the lucky wheel, also for an ad whose prize did not arrive before.</summary>
    /// <returns>The slice at which it stops, and what the player has got.</returns>
    /// <exception cref="RequestException">The server refused.</exception>
    public Task<(int Slice, CollectedRewards Collected)> RequestLuckySpinRewards() => InFlight.Once(new LuckySpin(), async () =>
    {
        await TellOfAd();
        var answer = await Ads.ApplyLuckySpin();
        Cache.CanShowLuckySpin = false;
        Reward[] prize = answer.Reward == null ? [] : [answer.Reward];
        if (_watchedAt == Caches.Logins)
            return (answer.Index, _rewards.AddRewardsToCaches(Caches, prize));

        // A login since the ad may have brought the prize already.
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
        _countsAt = now - begin > MostDelay ? now + SecondsOfAd : 0;
    }

    /// <summary>Makes up for a connection that was lost as the ad began. The server counts an ad when it can be over.</summary>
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
