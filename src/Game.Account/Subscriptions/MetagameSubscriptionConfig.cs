using Protos;

namespace Game.Account.Subscriptions;

/// <summary>What subscribers get, and for how long a payment lasts.</summary>
public sealed class MetagameSubscriptionConfig
{
    private ConfigSubscription _config = new();
    private ConfigSubscriptionBundle _bundle = new();

    public int SecondsToShowSubscriptionOnHoldLastReminder => _config.SecondsToShowSubscriptionOnHoldLastReminder;
    public int DaysToRemindSubscriptionOnHold => _config.DaysToRemindSubscriptionOnHold;

    /// <summary>How long a subscriber who does not pay stays one, in seconds.</summary>
    public int SubscriptionOnHoldDuration => _config.SubscriptionOnHoldDuration;

    public int MatchesPlayedBeforeShowingSubscriptionTutorial => _config.MatchesPlayedBeforeShowingSubscriptionTutorial;

    /// <summary>The part of a chest's price that subscribers save, from 0 to 1.</summary>
    public float ChestDiscount => _config.ChestDiscount;

    public float GoldBattleMultiplier => _config.BattleGoldMultiplier;
    public IReadOnlyList<Reward> DailyRewards => _config.DailyReward;

    /// <summary>The chests that take turns in being cheaper.</summary>
    public IReadOnlyList<string> DiscountedChests => _config.DiscountedChests;

    /// <summary>Subscriptions are for sale.</summary>
    public bool IsOnSale => _config.DurationInDays.Count > 0;

    public void UpdateConfig(ConfigSubscription? config, ConfigSubscriptionBundle? configSubscriptionBundle) =>
        (_config, _bundle) = (config ?? new ConfigSubscription(), configSubscriptionBundle ?? new ConfigSubscriptionBundle());

    /// <summary>The product that has a subscription and fewer gems for the price of a pack; none for most packs.</summary>
    public string? GetSubscriptionBundleIAP(string hardCurrencyIAP) =>
        _bundle.Rewards.OrderBy(static bundle => bundle.Key, StringComparer.Ordinal).FirstOrDefault(bundle => bundle.Value.Iap == hardCurrencyIAP).Key;

    /// <summary>0 for products without a subscription.</summary>
    public int GetSubscriptionDurationInDaysForIap(string iap) =>
        _config.DurationInDays.TryGetValue(iap, out var days) && days > 0 ? days : _bundle.Rewards.TryGetValue(iap, out var bundle) ? SubscriptionRules.GetDays(bundle.Duration) : 0;
}
