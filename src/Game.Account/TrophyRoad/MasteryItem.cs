using Protos;

namespace Game.Account.TrophyRoad;

/// <summary>A step of the mastery road, which each character progresses on with its own trophies.</summary>
/// <param name="Rewards">Empty at the start of the road.</param>
/// <param name="WaitServerToCollect">True if only the server knows the exact rewards.</param>
/// <param name="NewCharId">The starter animal that the player gets here; empty at most steps.</param>
public sealed record MasteryItem(int Trophies, TrophyRoadStepCategory ItemCategory, IReadOnlyList<Reward> Rewards, bool WaitServerToCollect = false, string NewCharId = "");
