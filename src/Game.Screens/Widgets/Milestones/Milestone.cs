using Protos;

namespace Game.Screens.Widgets;

/// <summary>Something to reach, and what it brings.</summary>
/// <param name="Index">From 0.</param>
/// <param name="Points">What it takes.</param>
public sealed record Milestone(int Index, int Points, IReadOnlyList<Reward> Rewards, MilestoneCard.RewardState State);
