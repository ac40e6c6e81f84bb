using Game.Metagame.Rewards;

namespace Game.Screens.Rewards;

/// <summary>Rewards that a ceremony shows.</summary>
/// <param name="Collected">As the account's client has booked them.</param>
/// <param name="Placement">The screen that shows them, for reports.</param>
public sealed record RewardReveal(CollectedRewards Collected, string Placement)
{
    /// <summary>A list beside the ceremony shows what has come, and what is still to come.</summary>
    public bool HasSidebarPreview { get; init; }
}
