using Game.Account.Rewards;
using Protos;

namespace Game.Screens.Rewards;

/// <summary>Rewards that the account has already got, and the player has yet to see.</summary>
/// <param name="Placement">The screen that shows them, for reports.</param>
public sealed record RewardReveal(IReadOnlyList<Reward> Rewards, string Placement)
{
    /// <summary>What the player did not have before. Without it, the rewards themselves tell.</summary>
    public RewardsDelta? News { get; init; }

    /// <summary>A list beside the ceremony shows what has come, and what is still to come.</summary>
    public bool HasSidebarPreview { get; init; }
}
