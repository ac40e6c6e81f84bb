using Game.Account.Shop;
using Game.Account.Subscriptions;
using Game.Platform.Preferences;
using Game.Platform.Reporting;
using Protos;

namespace Game.Metagame.Subscriptions;

/// <summary>The player's subscription and its benefits.</summary>
public sealed partial class MetagameSubscriptionCache : MetagameCache<MetagameSubscriptionCache, Subscription>
{
    private const int Day = 24 * 60 * 60;

    public MetagameSubscriptionCache(MetagameCacheCollection caches) : base(caches) => React(() => IsSubscriber, _ => NotifyObservers());

    [Dependency] private static partial GameAnalytics Analytics { get; }

    /// <summary>False also while the subscription is on hold because of a failed payment.</summary>
    public bool IsFeatureActive => Data is { IsFeatureActive: true, OnHold: false };

    public bool AllowNewSubscribers => Data.AllowNewSubscribers;

    /// <summary>True if the player has a subscription. Its benefits may be suspended while it is on hold.</summary>
    public bool IsSubscriber => SubscriptionRules.IsSubscriber(Account, Clock.Now());

    public bool WasNeverSubscriber => Data.ExpiresAt == 0;
    public bool IsAllowedToClaimFreeTrial => IsFeatureActive && AllowNewSubscribers && WasNeverSubscriber;

    /// <summary>True if the player has the benefits of subscribers now.</summary>
    public bool ShouldDisplaySubscriptionPerks => SubscriptionRules.HasPerks(Account, Clock.Now());

    /// <summary>The seconds until the subscription ends; negative afterwards.</summary>
    public long SubscriptionRemainingTime => (long)Data.ExpiresAt - Clock.Now();

    public IReadOnlyList<Reward> DailyRewards => Config.SubscriptionConfig.DailyRewards;

    /// <summary>True if the player can claim today's reward. The day begins at midnight in the player's time zone.</summary>
    public bool HasDailyRewardAvailable => SubscriptionRules.CanClaimDailyReward(Account, Midnight);

    /// <summary>The seconds until the next daily reward.</summary>
    public long DailyRewardRemainingTimeToReset => Midnight + Day - Clock.Now();

    /// <summary>The factor for the gold of matches; 0 without a subscription.</summary>
    public float SubscriptionBonusMultiplier => ShouldDisplaySubscriptionPerks ? Config.SubscriptionConfig.GoldBattleMultiplier : 0;

    public bool ShouldShowSubscriptionTutorial =>
        IsAllowedToClaimFreeTrial && !PlayerPreferences.HasShownSubscriptionTutorial && PlayerPreferences.NumberOfMatchesPlayed >= Config.SubscriptionConfig.MatchesPlayedBeforeShowingSubscriptionTutorial;

    /// <summary>The type of the chest that subscribers can buy at a discount now; empty once the player has bought it.</summary>
    public string DiscountedChestType => Data.DiscountedChest;

    public bool IsChestDiscountAvailable => ChestDiscountRules.IsDiscounted(Account, DiscountedChestType, Clock.Now());

    /// <summary>The seconds until the next discounted chest.</summary>
    public long RefreshDiscountedChestRemainingTime => (long)Data.NextDiscountedChestAvailable - Clock.Now();

    /// <summary>True if the client should ask the server for the next discounted chest.</summary>
    public bool IsDiscountedChestOutdated => ShouldDisplaySubscriptionPerks && Data.NextDiscountedChestAvailable > 0 && RefreshDiscountedChestRemainingTime <= 0;

    /// <summary>True if the store could not charge the player for the next period.</summary>
    public bool OnHold => Data.OnHold;

    /// <summary>The seconds that the player has to repair the payment before the subscription ends.</summary>
    public long RemainingTimeUntilDeactivation => Math.Max(0, (long)Data.OnHoldStartedAt + Config.SubscriptionConfig.SubscriptionOnHoldDuration - Clock.Now());

    /// <summary>The last midnight in the player's time zone, in the server's Unix seconds.</summary>
    private long Midnight => Clock.Now() - (long)Runtime.Current.Time.LocalNow.TimeOfDay.TotalSeconds;

    /// <param name="data">The new data; null to change nothing.</param>
    public override void UpdateCache(Subscription? data)
    {
        if (data == null)
            return;

        if (data.OnHold != (PlayerPreferences.LastSeenSubscriptionOnHoldPopup != 0))
            Analytics.Send(new ChangedOnHoldState(data.OnHold));

        base.UpdateCache(data);
    }

    public void ClaimDailyReward() => SubscriptionRules.ClaimDailyReward(Account, Clock.Now());

    public int GetSubscriptionBonusGold(int baseGold) => SubscriptionRules.GetBonusGold(Account, baseGold, Clock.Now());

    public bool IsProductOnDiscount(ShopProduct product) => product.IsSingleChest && ChestDiscountRules.IsDiscounted(Account, product.Rewards[0].Type, Clock.Now());

    /// <summary>The product that combines this pack of gems with a subscription; null for most packs.</summary>
    public string? GetSubscriptionBundleIAP(string hardCurrencyIAP) => Config.SubscriptionConfig.GetSubscriptionBundleIAP(hardCurrencyIAP);

    public int GetSubscriptionDurationInDaysForIap(string iap) => Config.SubscriptionConfig.GetSubscriptionDurationInDaysForIap(iap);

    [AnalyticsEvent("ChangeSubscriptionOnHoldState")]
    private sealed record ChangedOnHoldState(bool OnHold);
}
