using Game.Account.Ads;
using Game.Platform.Reporting;
using Protos;

namespace Game.Metagame.Ads;

/// <summary>The ads that the player has watched, and the rewards for further ones.</summary>
public sealed partial class MetagameAdsCache : MetagameCache<MetagameAdsCache, PlayerAdsInfo>
{
    private const string Interstitial = "ads_interstitial";

    private (bool IsUpdated, bool CanMultiply, bool CanSpin) _news;
    private int _totalMatches;

    public MetagameAdsCache(MetagameCacheCollection caches) : base(caches) => React(() => ActiveRoad?.StartsAt, _ => NotifyObservers());

    [Dependency] private static partial GameAnalytics Analytics { get; }

    /// <summary>The number of ads watched on the active road.</summary>
    public int AmountOfWatchedAds => AdsRules.GetWatched(Account, Clock.Now());

    public AdsSegment PlayerAdsSegment => AdsRules.GetSegment(Account);

    /// <summary>True if an ad can multiply the rewards of the last match.</summary>
    public bool CanMultiplyRewards => News.CanMultiply;

    /// <summary>True if an ad can turn the lucky wheel.</summary>
    public bool CanShowLuckySpin
    {
        get => News.CanSpin;
        set => News = News with { CanSpin = value };
    }

    /// <summary>True once the server has sent the number of watched ads.</summary>
    public bool IsUpdated => News.IsUpdated;

    /// <summary>The active road of rewards; null if the player gets no ads.</summary>
    public AdsRewardRoad? ActiveRoad => AdsRules.GetActiveRoad(Account, Clock.Now());

    /// <summary>The player's ad settings; null if the player gets no ads.</summary>
    public AdsConfigSpec? ConfigSpec => AdsRules.GetSpec(Account);

    /// <inheritdoc cref="AdsRules.GetTooltipRewards"/>
    public IReadOnlyList<Reward> TooltipRewards => AdsRules.GetTooltipRewards(Account, Clock.Now());

    public int WatchedAdsLimit => ActiveRoad?.GetWatchedAdsLimit() ?? 0;
    public bool CanWatchAd => IsUpdated && AdsRules.CanWatch(Account, Clock.Now());
    public IReadOnlyList<AdsLuckySpinReward> LuckySpinRewards => Config.AdsConfig.LuckySpin.AvailableRewards;

    private (bool IsUpdated, bool CanMultiply, bool CanSpin) News
    {
        get
        {
            Changes.Read();
            return _news;
        }
        set
        {
            _news = value;
            NotifyObservers();
        }
    }

    /// <param name="data">Null changes nothing.</param>
    public override void UpdateCache(PlayerAdsInfo? data)
    {
        if (data == null)
            return;

        News = News with { IsUpdated = true };
        base.UpdateCache(data);
    }

    /// <summary>Counts a match since the start of the client.</summary>
    public void UpdateTotalMatches() => _totalMatches++;

    /// <summary>True if an ad should follow the match that has just ended. Call this before <see cref="UpdateTotalMatches"/> counts it.</summary>
    public bool ShouldShowInterstitialAd() =>
        PlayerAdsSegment is AdsSegment.AdsZeroValue or AdsSegment.IAPDormant
        && Config.AdsConfig.GetInterstitialIntervals(Account.GetAbTestGroupByKey(Interstitial)).ElementAtOrDefault((int)PlayerAdsSegment) is > 0 and var interval
        && _totalMatches % interval == 0;

    internal void OnReceiveAdsSegment(DataAdsSegment segment)
    {
        Account.Get<DataAdsSegment>().Replace(segment);
        Analytics.Send(new UpdatedSegment(PlayerAdsSegment));
        NotifyObservers();
    }

    internal void UpdateMultiplyRewards(DataAdsMultiplyRewards offer) =>
        News = News with { CanMultiply = offer.CanMultiplyRewards && Runtime.Current.Random.NextDouble() < offer.Probability };

    internal void UpdateLuckySpin(DataAdsLuckySpin offer) =>
        News = News with { CanSpin = offer.CanUseLuckySpin && Runtime.Current.Random.NextDouble() < offer.FeatureProbabilities };

    [AnalyticsEvent("UpdatePlayerAdsSegment")]
    private sealed record UpdatedSegment(AdsSegment Segment);
}
