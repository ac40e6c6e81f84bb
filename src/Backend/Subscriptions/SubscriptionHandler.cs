/*
 * Keeps a player's subscription offer, daily reward and paid extensions in sections of the
 * account. Refresh updates the offer and runs before the subscription data is returned. Claim
 * moves a claimed-until time forward, which limits how early the next reward can be taken. Deliver
 * turns a store order into subscription days. Sections changed directly here are touched
 * afterwards, since only touched ones are stored.
 */
using Backend.Hosting;
using Backend.Matches;
using Backend.Shop;
using Game.Account;
using Game.Account.Rewards;
using Game.Account.Routes;
using Game.Account.Shop;
using Game.Account.Subscriptions;
using Protos;

namespace Backend.Subscriptions;

/// <summary>Gives subscribers their daily rewards and discounts, and extends subscriptions.</summary>
internal sealed class SubscriptionHandler(Visit visit) : ISubscriptions, IArrival, IMatchPart, IPaymentPart
{
    private const int Hour = 60 * 60;
    private const int Day = 24 * Hour;

    /// <summary>Seconds by which a player's day may be shorter, as when daylight saving time begins.</summary>
    private const int Tolerance = 2 * Hour;

    private PlayerAccount Account => visit.Account;

    private MetagameSubscriptionConfig Config => Account.Config.SubscriptionConfig;

    public void Refresh()
    {
        var data = Account.Subscription.Data;
        // Without the count check, picking from an empty chest list below would throw.
        var isDue = Config is { IsOnSale: true, DiscountedChests.Count: > 0 } && data.NextDiscountedChestAvailable <= (ulong)visit.Now;
        if (!isDue && data.IsFeatureActive == Config.IsOnSale)
            return;

        data.IsFeatureActive = data.AllowNewSubscribers = Config.IsOnSale;
        if (isDue)
        {
            data.DiscountedChest = Config.DiscountedChests[visit.Random.Next(Config.DiscountedChests.Count)];
            // Rounds up to the next midnight in UTC: at 100000 the division gives 1, so the next
            // chest comes at 2 * 86400 = 172800.
            data.NextDiscountedChestAvailable = (ulong)((visit.Now / Day + 1) * Day);
        }

        Account.Subscription.Touch();
    }

    public void Enter(GetPlayerProfileAnswer profile, DataGameMode mode) => profile.IsSubscriber = SubscriptionRules.IsSubscriber(Account, visit.Now);

    /// <remarks>The client decides when the player's day begins, by local time, which
    /// the server does not know. So a player may be one reward ahead.</remarks>
    public async Task<PurchaseAnswer> Claim()
    {
        var record = Account.Get<SubscriptionRecord>();
        // A first claim at time T sets ClaimedUntil to T + 24 h, so a second passes at once and
        // sets T + 48 h. The third has to wait until T + 22 h.
        if (!SubscriptionRules.HasPerks(Account, visit.Now) || record.Data.ClaimedUntil - Day - Tolerance > visit.Now)
            throw new RequestException(QuenzaCodes.PreconditionFailed, "There is no reward for the player now.");

        // Starting from the later time means that missed days do not pile up, while an early claim
        // still uses up a full day.
        record.Data.ClaimedUntil = Math.Max(record.Data.ClaimedUntil, visit.Now) + Day;
        record.Touch();
        SubscriptionRules.ClaimDailyReward(Account, visit.Now);
        return new PurchaseAnswer { Rewards = { RandomRewards.Earn(Account, Config.DailyRewards, visit.Now, visit.Random) } };
    }

    public async Task<Subscription> GetPlayerSubscription()
    {
        Refresh();
        return Account.Subscription.Data;
    }

    public bool Deliver(StoreOrder order, string offerId)
    {
        if (Config.GetSubscriptionDurationInDaysForIap(order.Sku) is not (> 0 and var days))
            return false;

        SubscriptionRules.Extend(Account, days, visit.Now);
        // Some subscriptions are sold together with gems.
        if (Account.Config.StoreConfig.GetAllProducts(Account).Find(product => product.Sku == order.Sku) is { } product)
        {
            // Extend has already granted the subscription itself, so only the other rewards are
            // earned here. The news still lists them all.
            RewardRules.Earn(Account, product.Rewards.Where(static reward => reward.Category != RewardCategory.Subscription), visit.Now);
            new PaymentNews(visit).Add(order, product.Rewards);
        }

        return true;
    }
}
