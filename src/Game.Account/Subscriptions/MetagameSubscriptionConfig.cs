using Protos;

namespace Game.Account.Subscriptions;

/// <summary>The benefits and durations of subscriptions.</summary>
public sealed class MetagameSubscriptionConfig
{
    private ConfigSubscription _config = new();
    private ConfigSubscriptionBundle _bundle = new();

    public int SecondsToShowSubscriptionOnHoldLastReminder => _config.SecondsToShowSubscriptionOnHoldLastReminder;
    public int DaysToRemindSubscriptionOnHold => _config.DaysToRemindSubscriptionOnHold;

    /// <summary>Seconds for which a subscription stays valid after a missed payment.</summary>
    public int SubscriptionOnHoldDuration => _config.SubscriptionOnHoldDuration;

    public int MatchesPlayedBeforeShowingSubscriptionTutorial => _config.MatchesPlayedBeforeShowingSubscriptionTutorial;

    /// <summary>The discount on chests for subscribers, as a share from 0 to 1.</summary>
    public float ChestDiscount => _config.ChestDiscount;

    public float GoldBattleMultiplier => _config.BattleGoldMultiplier;
    public IReadOnlyList<Reward> DailyRewards => _config.DailyReward;

    /// <summary>The chest types from which the discounted one is chosen each day.</summary>
    public IReadOnlyList<string> DiscountedChests => _config.DiscountedChests;

    /// <summary>True if subscriptions can be bought.</summary>
    public bool IsOnSale => _config.DurationInDays.Count > 0;

    public void UpdateConfig(ConfigSubscription? config, ConfigSubscriptionBundle? configSubscriptionBundle) =>
        (_config, _bundle) = (config ?? new ConfigSubscription(), configSubscriptionBundle ?? new ConfigSubscriptionBundle());

    /// <summary>The product that combines a subscription with fewer gems at the price of this gem pack; null if there is none.</summary>
    public string? GetSubscriptionBundleIAP(string hardCurrencyIAP) =>
        _bundle.Rewards.OrderBy(static bundle => bundle.Key, StringComparer.Ordinal).FirstOrDefault(bundle => bundle.Value.Iap == hardCurrencyIAP).Key;

    /// <summary>The duration of a product's subscription; 0 if it contains none.</summary>
    public int GetSubscriptionDurationInDaysForIap(string iap) =>
        _config.DurationInDays.TryGetValue(iap, out var days) && days > 0 ? days : _bundle.Rewards.TryGetValue(iap, out var bundle) ? SubscriptionRules.GetDays(bundle.Duration) : 0;
}
