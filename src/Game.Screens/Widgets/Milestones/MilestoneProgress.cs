using Protos;

namespace Game.Screens.Widgets;

/// <summary>The progress between two milestones.</summary>
/// <param name="Index">The milestone at the beginning; 0 for the start.</param>
/// <param name="Points">The player's points since that milestone.</param>
/// <param name="Needed">The points from there to the next milestone.</param>
/// <param name="LastSeen">The points that the player has already seen.</param>
/// <param name="Gained">All new points, including those before this milestone.</param>
public sealed record MilestoneProgress(int Index, int Points, int Needed, int LastSeen, int Gained)
{
    /// <summary>Whether the new points only show what the player has missed.</summary>
    public bool AreLost { get; init; }

    /// <summary>The reward at the next milestone.</summary>
    public Reward? Prize { get; init; }

    /// <summary>Shows a message when the next milestone is reached.</summary>
    public bool IsAnnounced { get; init; }

    /// <summary>Seconds until the bar begins to fill.</summary>
    public float Delay { get; init; }
}
