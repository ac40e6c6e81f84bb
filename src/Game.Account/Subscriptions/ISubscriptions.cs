using Game.Account.Routes;
using Protos;

namespace Game.Account.Subscriptions;

/// <summary>Reads the player's subscription and claims its daily rewards.</summary>
[Routes("metagame.subscriptionHandler")]
public interface ISubscriptions
{
    /// <summary>Claims the reward of the day.</summary>
    [Panics] Task<PurchaseAnswer> Claim();

    /// <summary>Returns the subscription, including all payments so far.</summary>
    [Panics, Refreshes] Task<Subscription> GetPlayerSubscription();
}
