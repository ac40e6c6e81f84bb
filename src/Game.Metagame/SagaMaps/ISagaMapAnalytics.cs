using Protos;

namespace Game.Metagame.SagaMaps;

/// <summary>Hears how players get on with the saga map.</summary>
public interface ISagaMapAnalytics
{
    /// <param name="map">As it was before.</param>
    /// <param name="isCompleted">The mission is done; else it has only got on.</param>
    void MissionIncreased(SagaMap map, SagaMapMission mission, int score, bool isCompleted)
    {
    }

    /// <summary>A new map has taken the place of one on which the player has collected something.</summary>
    /// <param name="rewardsCollected">As "soft:120|locked:1".</param>
    void SagaMapEndSessionRewardsCollected(string rewardsCollected)
    {
    }

    /// <summary>The player has fetched what he had left on the last map.</summary>
    /// <inheritdoc cref="SagaMapEndSessionRewardsCollected"/>
    void SagaMapEndSessionRewardsUnclaimed(string rewardsUnclaimed)
    {
    }
}
