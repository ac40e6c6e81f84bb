using Protos;

namespace Game.Screens.Widgets;

/// <summary>A milestone with its rewards.</summary>
/// <param name="Index">Counted from 0.</param>
/// <param name="Points">The points that it needs.</param>
public sealed record Milestone(int Index, int Points, IReadOnlyList<Reward> Rewards, MilestoneCard.RewardState State);
