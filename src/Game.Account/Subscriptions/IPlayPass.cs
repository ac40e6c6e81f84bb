using Game.Account.Routes;
using Protos;

namespace Game.Account.Subscriptions;

/// <summary>Pays what a play pass brings.</summary>
[Routes("metagame.googlePlayPassHandler")]
public interface IPlayPass
{
    Task<RewardList> ClaimPendingRewards();
}
