using Game.Account.Routes;
using Protos;

namespace Game.Account.TrophyRoad;

/// <summary>Claims the rewards of the player's trophy road and of the characters' mastery roads.</summary>
[Routes("metagame.trophyRoadHandler")]
public interface ITrophyRoad
{
    /// <summary>Claims the lowest unclaimed reward.</summary>
    [OffQueue, Panics] Task<PurchaseAnswer> ClaimReward(TrophyRoadClaimRewardArgs args);
}
