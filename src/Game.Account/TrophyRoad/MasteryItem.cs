using Protos;

namespace Game.Account.TrophyRoad;

/// <summary>A step of the mastery road, which each character climbs with its own trophies.</summary>
/// <param name="Rewards">None at the start of the road.</param>
/// <param name="WaitServerToCollect">Only the server can tell what the player gets.</param>
/// <param name="NewCharId">The starter that the player gets here; none at most steps.</param>
public sealed record MasteryItem(int Trophies, TrophyRoadStepCategory ItemCategory, IReadOnlyList<Reward> Rewards, bool WaitServerToCollect = false, string NewCharId = "");
