using Game.Account.Routes;
using Protos;

namespace Game.Account.TrophyRoad;

/// <summary>Pays what players and characters have reached on their roads.</summary>
[Routes("metagame.trophyRoadHandler")]
public interface ITrophyRoad
{
    /// <summary>Pays the lowest reward that waits.</summary>
    [OffQueue, Panics] Task<PurchaseAnswer> ClaimReward(TrophyRoadClaimRewardArgs args);
}
