using Game.Account.Routes;
using Protos;

namespace Game.Account.Subscriptions;

/// <summary>Claims the rewards of a play pass.</summary>
[Routes("metagame.googlePlayPassHandler")]
public interface IPlayPass
{
    Task<RewardList> ClaimPendingRewards();
}
