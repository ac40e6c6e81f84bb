using Game.Account.Routes;
using Protos;

namespace Game.Account.SagaMaps;

/// <summary>Gives players a saga map, and pays for what they do there.</summary>
[Routes("metagame.sagaMapHandler")]
public interface ISagaMaps
{
    /// <summary>A match has brought missions of a level further.</summary>
    static readonly Push<SagaMapChange> MissionIncrease = new("metagame.sagaMapHandler.missionIncrease");

    Task<SagaMapAnswer> GetSagaMap();

    /// <summary>Chooses the level for which matches count.</summary>
    [RefusesByCode] Task<DefaultAnswer> SelectLevel(SagaMapSelectLevelArgs args);

    /// <summary>Pays for everything that a level has ready.</summary>
    [Panics] Task<SagaMapRewardsWithSourceAnswer> ClaimLevelReward(SagaMapClaimLevelRewardArgs args);

    Task<SagaMapClaimTopRewardWithSourceAnswer> ClaimTopReward(SagaMapClaimTopRewardArgs args);

    /// <summary>Pays for what the player has left on the last map.</summary>
    Task<ClaimExpiredSagaMapRewardsAnswer> ClaimExpiredSagaMapRewards(SagaMapClaimExpiredRewardsArgs args);
}
