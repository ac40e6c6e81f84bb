using Game.Account.Shop;
using Game.Account.Subscriptions;
using Game.Platform.Preferences;
using Game.Platform.Reporting;
using Protos;

namespace Game.Metagame.Subscriptions;

/// <summary>Whether the player is a subscriber, and what he has of it.</summary>
public sealed partial class MetagameSubscriptionCache : MetagameCache<MetagameSubscriptionCache, Subscription>
{
    private const int Day = 24 * 60 * 60;

    public MetagameSubscriptionCache(MetagameCacheCollection caches) : base(caches) => React(() => IsSubscriber, _ => NotifyObservers());

    [Dependency] private static partial GameAnalytics Analytics { get; }

    /// <summary>False also while the player owes the store something.</summary>
    public bool IsFeatureActive => Data is { IsFeatureActive: true, OnHold: false };

    public bool AllowNewSubscribers => Data.AllowNewSubscribers;

    /// <summary>He may have no use of it while he owes the store something.</summary>
    public bool IsSubscriber => SubscriptionRules.IsSubscriber(Account, Clock.Now());

    public bool WasNeverSubscriber => Data.ExpiresAt == 0;
    public bool IsAllowedToClaimFreeTrial => IsFeatureActive && AllowNewSubscribers && WasNeverSubscriber;

    /// <summary>The player gets what subscribers get.</summary>
    public bool ShouldDisplaySubscriptionPerks => SubscriptionRules.HasPerks(Account, Clock.Now());

    /// <summary>The seconds that are left; less than 0 once it is over.</summary>
    public long SubscriptionRemainingTime => (long)Data.ExpiresAt - Clock.Now();

    public IReadOnlyList<Reward> DailyRewards => Config.SubscriptionConfig.DailyRewards;

    /// <summary>There is one each day, from midnight where the player lives.</summary>
    public bool HasDailyRewardAvailable => SubscriptionRules.CanClaimDailyReward(Account, Midnight);

    /// <summary>The seconds until there is another reward.</summary>
    public long DailyRewardRemainingTimeToReset => Midnight + Day - Clock.Now();

    /// <summary>The factor for the gold of matches; 0 for who has none.</summary>
    public float SubscriptionBonusMultiplier => ShouldDisplaySubscriptionPerks ? Config.SubscriptionConfig.GoldBattleMultiplier : 0;

    public bool ShouldShowSubscriptionTutorial =>
        IsAllowedToClaimFreeTrial && !PlayerPreferences.HasShownSubscriptionTutorial && PlayerPreferences.NumberOfMatchesPlayed >= Config.SubscriptionConfig.MatchesPlayedBeforeShowingSubscriptionTutorial;

    /// <summary>The chest that subscribers can buy cheaper now; empty once they have.</summary>
    public string DiscountedChestType => Data.DiscountedChest;

    public bool IsChestDiscountAvailable => ChestDiscountRules.IsDiscounted(Account, DiscountedChestType, Clock.Now());

    /// <summary>The seconds until another chest is cheaper.</summary>
    public long RefreshDiscountedChestRemainingTime => (long)Data.NextDiscountedChestAvailable - Clock.Now();

    /// <summary>The server knows which chest is cheaper now.</summary>
    public bool IsDiscountedChestOutdated => ShouldDisplaySubscriptionPerks && Data.NextDiscountedChestAvailable > 0 && RefreshDiscountedChestRemainingTime <= 0;

    /// <summary>The store could not take the player's money.</summary>
    public bool OnHold => Data.OnHold;

    /// <summary>The seconds that the player has to put that right.</summary>
    public long RemainingTimeUntilDeactivation => Math.Max(0, (long)Data.OnHoldStartedAt + Config.SubscriptionConfig.SubscriptionOnHoldDuration - Clock.Now());

    /// <summary>When the player's day has begun, in the server's Unix seconds.</summary>
    private long Midnight => Clock.Now() - (long)Runtime.Current.Time.LocalNow.TimeOfDay.TotalSeconds;

    /// <param name="data">Nothing leaves all as it is.</param>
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

    /// <summary>The product that adds a subscription to a pack of gems; none for most packs.</summary>
    public string? GetSubscriptionBundleIAP(string hardCurrencyIAP) => Config.SubscriptionConfig.GetSubscriptionBundleIAP(hardCurrencyIAP);

    public int GetSubscriptionDurationInDaysForIap(string iap) => Config.SubscriptionConfig.GetSubscriptionDurationInDaysForIap(iap);

    [AnalyticsEvent("ChangeSubscriptionOnHoldState")]
    private sealed record ChangedOnHoldState(bool OnHold);
}
