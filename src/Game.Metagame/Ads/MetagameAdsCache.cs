using Game.Account.Ads;
using Game.Platform.Reporting;
using Protos;

namespace Game.Metagame.Ads;

/// <summary>The ads that the player has watched, and what others would bring.</summary>
public sealed partial class MetagameAdsCache : MetagameCache<MetagameAdsCache, PlayerAdsInfo>
{
    private const string Interstitial = "ads_interstitial";

    private (bool IsUpdated, bool CanMultiply, bool CanSpin) _news;
    private int _totalMatches;

    public MetagameAdsCache(MetagameCacheCollection caches) : base(caches) => React(() => ActiveRoad?.StartsAt, _ => NotifyObservers());

    [Dependency] private static partial GameAnalytics Analytics { get; }

    /// <summary>On the present road.</summary>
    public int AmountOfWatchedAds => AdsRules.GetWatched(Account, Clock.Now());

    public AdsSegment PlayerAdsSegment => AdsRules.GetSegment(Account);

    /// <summary>An ad multiplies what a match has brought.</summary>
    public bool CanMultiplyRewards => News.CanMultiply;

    /// <summary>An ad turns the lucky wheel.</summary>
    public bool CanShowLuckySpin
    {
        get => News.CanSpin;
        set => News = News with { CanSpin = value };
    }

    /// <summary>The server has said how many ads the player has watched.</summary>
    public bool IsUpdated => News.IsUpdated;

    /// <summary>None when the player sees no ads.</summary>
    public AdsRewardRoad? ActiveRoad => AdsRules.GetActiveRoad(Account, Clock.Now());

    /// <inheritdoc cref="ActiveRoad"/>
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

    /// <param name="data">Nothing leaves all as it is.</param>
    public override void UpdateCache(PlayerAdsInfo? data)
    {
        if (data == null)
            return;

        News = News with { IsUpdated = true };
        base.UpdateCache(data);
    }

    /// <summary>Counts a match of this run.</summary>
    public void UpdateTotalMatches() => _totalMatches++;

    /// <summary>An ad follows on the match that has just ended and is not counted yet.</summary>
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
