/*
 * Loads the subscription into the shared cache and claims daily rewards, both through the server.
 * A reaction created in the constructor watches that cache and reloads it when the discounted
 * chest is outdated, until Dispose ends it.
 */
using Game.Account.Routes;
using Game.Account.Subscriptions;
using Game.Metagame.Connection;
using Game.Metagame.Rewards;
using Protos;

namespace Game.Metagame.Subscriptions;

/// <summary>Requests the subscription and claims its daily rewards.</summary>
[Listens]
public sealed partial class MetagameSubscriptionClient : IDisposable
{
    private readonly MetagameRewardClient _rewards = new();
    private readonly Reaction<long> _refresh;

    /// <summary>
    /// The chest counts as outdated once its next time has come and the player has the perks. Only
    /// a turn above 0 sends a request; 0 does nothing.
    /// </summary>
    public MetagameSubscriptionClient() => _refresh = new Reaction<long>(null, () => Caches.Clock.GetTurnToAsk(Caches.SubscriptionCache.IsDiscountedChestOutdated), turn =>
    {
        if (turn > 0)
            GetSubscription().Forget();
    });

    [Dependency] private partial ISubscriptions Subscriptions { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial InFlight InFlight { get; }

    /// <exception cref="RequestException">The server refused.</exception>
    public Task<CollectedRewards> ClaimDailyRewards() => InFlight.Once(new DailyReward(), async () =>
    {
        // Changes the cached account before the request is sent, whereas the rewards are added
        // only after the answer.
        Caches.SubscriptionCache.ClaimDailyReward();
        return _rewards.AddRewardsToCaches(Caches, (await Subscriptions.Claim()).Rewards);
    });

    /// <summary>Reloads the subscription, after a payment.</summary>
    /// <exception cref="RequestException">The server refused.</exception>
    public async Task GetSubscription() => Caches.SubscriptionCache.UpdateCache(await Subscriptions.GetPlayerSubscription());

    public void Dispose() => _refresh.Dispose();

    /// <summary>
    /// Instances are equal for lack of members, so each claim uses the same key.
    /// </summary>
    private sealed record DailyReward;
}
