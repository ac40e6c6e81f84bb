using Protos;

namespace Game.Account.TrophyRoad;

/// <summary>What an entry of the trophy road shows.</summary>
public enum TrophyRoadItemType
{
    Reward = 0,
    League = 1,
    Background = 2,
}

/// <summary>A place on the trophy road where rewards wait, or where a league begins.</summary>
/// <param name="IsLeagueReward">The place is where its league begins.</param>
/// <param name="WaitServerToCollect">Only the server can tell what the player gets.</param>
/// <param name="NewCharId">The starter that the player gets here; none at most places.</param>
public sealed record TrophyRoadItem(int League, int Trophies, IReadOnlyList<Reward> Rewards, bool IsLeagueReward, bool WaitServerToCollect = false, string NewCharId = "")
{
    public TrophyRoadItemType Type => TrophyRoadItemType.Reward;

    public bool HasUnlockedFeature(string featureName) => Rewards.Any(reward => reward.Category == RewardCategory.UnlockFeature && reward.Type == featureName);
}
