using Game.Account.Routes;
using Protos;

namespace Game.Account.SagaMaps;

/// <summary>Reads the player's saga map and claims its rewards.</summary>
[Routes("metagame.sagaMapHandler")]
public interface ISagaMaps
{
    /// <summary>A match has brought progress in missions of a level.</summary>
    static readonly Push<SagaMapChange> MissionIncrease = new("metagame.sagaMapHandler.missionIncrease");

    Task<SagaMapAnswer> GetSagaMap();

    /// <summary>Selects the level whose missions matches count for.</summary>
    [RefusesByCode] Task<DefaultAnswer> SelectLevel(SagaMapSelectLevelArgs args);

    /// <summary>Claims all available rewards of a level.</summary>
    [Panics] Task<SagaMapRewardsWithSourceAnswer> ClaimLevelReward(SagaMapClaimLevelRewardArgs args);

    Task<SagaMapClaimTopRewardWithSourceAnswer> ClaimTopReward(SagaMapClaimTopRewardArgs args);

    /// <summary>Claims the remaining rewards of the previous map.</summary>
    Task<ClaimExpiredSagaMapRewardsAnswer> ClaimExpiredSagaMapRewards(SagaMapClaimExpiredRewardsArgs args);
}
