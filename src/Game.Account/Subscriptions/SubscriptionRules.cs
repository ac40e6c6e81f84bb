using Protos;

namespace Game.Account.Subscriptions;

/// <summary>Determines whether a player is a subscriber, and the subscriber's benefits except chest discounts.</summary>
public static class SubscriptionRules
{
    private const int Day = 24 * 60 * 60;

    private static readonly Dictionary<string, int> DaysOf = new() { ["week"] = 7, ["month"] = 30, ["year"] = 365 };

    /// <summary>The possible durations, as rewards name them.</summary>
    public static IEnumerable<string> Durations => DaysOf.Keys;

    public static bool IsSubscriber(PlayerAccount account, long now) => (ulong)now < account.Subscription.Data.ExpiresAt;

    /// <summary>True if the player gets the benefits of subscribers. They pause while a payment is overdue.</summary>
    public static bool HasPerks(PlayerAccount account, long now) => account.Subscription.Data is { IsFeatureActive: true, OnHold: false } && IsSubscriber(account, now);

    /// <summary>The additional gold for subscribers after a match.</summary>
    public static int GetBonusGold(PlayerAccount account, int baseGold, long now) =>
        HasPerks(account, now) ? (int)((account.Config.SubscriptionConfig.GoldBattleMultiplier - 1) * baseGold) : 0;

    /// <param name="midnight">The start of the player's day, in Unix seconds.</param>
    public static bool CanClaimDailyReward(PlayerAccount account, long midnight) => (long)account.Subscription.Data.LastClaimedReward < midnight;

    public static void ClaimDailyReward(PlayerAccount account, long now)
    {
        account.Subscription.Data.LastClaimedReward = (ulong)now;
        account.Subscription.Touch();
    }

    /// <summary>Starts or extends a subscription.</summary>
    public static void Extend(PlayerAccount account, int days, long now)
    {
        var data = account.Subscription.Data;
        data.ExpiresAt = Math.Max(data.ExpiresAt, (ulong)now) + (ulong)days * Day;
        account.Subscription.Touch();
    }

    /// <summary>The number of days in one of the <see cref="Durations"/>.</summary>
    public static int GetDays(string duration) => DaysOf.GetValueOrDefault(duration);
}
