using Game.Account.Routes;
using Protos;

namespace Game.Account.Subscriptions;

/// <summary>Serves subscribers.</summary>
[Routes("metagame.subscriptionHandler")]
public interface ISubscriptions
{
    /// <summary>Gives the reward of the day.</summary>
    [Panics] Task<PurchaseAnswer> Claim();

    /// <summary>How the subscription stands, with all that was paid until now.</summary>
    [Panics, Refreshes] Task<Subscription> GetPlayerSubscription();
}
