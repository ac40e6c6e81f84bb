using Protos;

namespace Game.Screens.Widgets;

/// <summary>How much of the way between two milestones is done.</summary>
/// <param name="Index">The milestone where it begins; 0 is the start of all.</param>
/// <param name="Points">Those of the player, counted from there.</param>
/// <param name="Needed">Those of the next milestone, counted from there.</param>
/// <param name="LastSeen">The points that the player knows of already.</param>
/// <param name="Gained">What he has got since, before this way as well.</param>
public sealed record MilestoneProgress(int Index, int Points, int Needed, int LastSeen, int Gained)
{
    /// <summary>The player could have had the new points, but has not.</summary>
    public bool AreLost { get; init; }

    /// <summary>Waits at the end of the way.</summary>
    public Reward? Prize { get; init; }

    /// <summary>Says so when the next milestone is reached.</summary>
    public bool IsAnnounced { get; init; }

    /// <summary>Seconds until the bar begins to fill.</summary>
    public float Delay { get; init; }
}
