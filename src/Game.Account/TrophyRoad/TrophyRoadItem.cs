using Protos;

namespace Game.Account.TrophyRoad;

/// <summary>The kind of a step on the trophy road.</summary>
public enum TrophyRoadItemType
{
    Reward = 0,
    League = 1,
    Background = 2,
}

/// <summary>A step of the trophy road, which gives rewards or marks the start of a league.</summary>
/// <param name="IsLeagueReward">True if the league begins at this step.</param>
/// <param name="WaitServerToCollect">True if only the server knows the exact rewards.</param>
/// <param name="NewCharId">The starter animal that the player gets here; empty at most steps.</param>
public sealed record TrophyRoadItem(int League, int Trophies, IReadOnlyList<Reward> Rewards, bool IsLeagueReward, bool WaitServerToCollect = false, string NewCharId = "")
{
    public TrophyRoadItemType Type => TrophyRoadItemType.Reward;

    public bool HasUnlockedFeature(string featureName) => Rewards.Any(reward => reward.Category == RewardCategory.UnlockFeature && reward.Type == featureName);
}
