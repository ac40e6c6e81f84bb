/*
 * Supplies fixed milestones and progress bars to the view, without reading the account. The
 * rewards are made once and used in several places.
 */
using Engine.Ui;
using Game.Screens.Navigation;
using Game.Screens.Widgets;
using Protos;
using static Game.Screens.Widgets.MilestoneCard;

namespace Thicket.Views;

/// <summary>A milestone in each state, and the progress bars between milestones.</summary>
[Screen]
internal sealed partial class SampleMilestonesController : MenuController<SampleMilestonesView>
{
    /// <summary>
    /// These four messages are shared and mutable: a change to one would show in each milestone
    /// that uses it.
    /// </summary>
    private static readonly Reward Tickets = new() { Category = RewardCategory.Seasonal, Type = "tickets", Amount = 15 };
    private static readonly Reward Chest = new() { Category = RewardCategory.Chest, Type = "chest_2", Amount = 1 };
    private static readonly Reward Skin = new() { Category = RewardCategory.Skin, Type = "fox", Amount = 1 };
    private static readonly Reward Gems = new() { Category = RewardCategory.Currency, Type = "hard", Amount = 120 };

    /// <summary>
    /// The first number counts up from 0 and the second rises from 5 to 200. The rewards per
    /// milestone range from one to four, and InProgress and Locked each occur twice with different
    /// rewards.
    /// </summary>
    [Bind]
    public IReadOnlyList<Milestone> Milestones { get; } =
    [
        new(0, 5, [Tickets], RewardState.Collected),
        new(1, 12, [Skin, Tickets], RewardState.ReadyToCollect),
        new(2, 25, [Gems], RewardState.PendingToCollect),
        new(3, 45, [Chest, Gems, Tickets, Skin], RewardState.InProgress),
        new(4, 75, [Chest], RewardState.Locked),
        new(5, 120, [new Reward { Category = RewardCategory.Character, Type = "panda", Amount = 1 }], RewardState.InProgress),
        new(6, 200, [Gems], RewardState.Locked),
    ];

    /// <summary>
    /// One plain bar, one announced with a prize, where 600 stands against 600, and one marked as
    /// lost.
    /// </summary>
    [Bind]
    public IReadOnlyList<MilestoneProgress> Ways { get; } =
    [
        new(3, 420, 1000, 250, 170),
        new(4, 600, 600, 350, 250) { IsAnnounced = true, Prize = Chest },
        new(0, 300, 500, 100, 200) { AreLost = true },
    ];
}
