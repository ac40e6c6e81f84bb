using Game.Account.Routes;
using Game.Account.Subscriptions;
using Game.Metagame.Connection;
using Game.Metagame.Rewards;
using Protos;

namespace Game.Metagame.Subscriptions;

/// <summary>Fetches what subscribers get.</summary>
[Listens]
public sealed partial class MetagameSubscriptionClient : IDisposable
{
    private readonly MetagameRewardClient _rewards = new();
    private readonly Reaction<bool> _refresh;

    public MetagameSubscriptionClient() => _refresh = new Reaction<bool>(null, () => Caches.SubscriptionCache.IsDiscountedChestOutdated, isOutdated =>
    {
        if (isOutdated)
            GetSubscription().Forget();
    });

    [Dependency] private partial ISubscriptions Subscriptions { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }

    /// <exception cref="RequestException">The server refused.</exception>
    public async Task<IReadOnlyList<Reward>> ClaimDailyRewards()
    {
        Caches.SubscriptionCache.ClaimDailyReward();
        var answer = await Subscriptions.Claim();
        _rewards.AddRewardsToCaches(Caches, answer.Rewards);
        return answer.Rewards;
    }

    /// <summary>Asks how the subscription stands, after a payment.</summary>
    /// <exception cref="RequestException">The server refused.</exception>
    public async Task GetSubscription() => Caches.SubscriptionCache.UpdateCache(await Subscriptions.GetPlayerSubscription());

    public void Dispose() => _refresh.Dispose();
}
