using Game.Metagame.Rewards;

namespace Game.Screens.Rewards;

/// <summary>The rewards for a ceremony.</summary>
/// <param name="Collected">The rewards, which are in the account already.</param>
/// <param name="Placement">The name of the screen that shows them, for analytics.</param>
public sealed record RewardReveal(CollectedRewards Collected, string Placement)
{
    /// <summary>Shows a list beside the ceremony, with the rewards so far and those to come.</summary>
    public bool HasSidebarPreview { get; init; }
}
