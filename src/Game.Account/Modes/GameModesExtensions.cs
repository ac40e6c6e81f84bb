using Protos;

namespace Game.Account.Modes;

public static class GameModesExtensions
{
    /// <summary>True if the mode is within the item's limits. A negative limit means no limit.</summary>
    public static bool IsItemAllowedInGameMode(this ConfigItemGameModeConstraint itemConstraints, DataGameMode gameMode) =>
        (itemConstraints.MinTeamSize < 0 || gameMode.TeamSize >= itemConstraints.MinTeamSize)
        && (itemConstraints.MaxTeamSize < 0 || gameMode.TeamSize <= itemConstraints.MaxTeamSize)
        && (itemConstraints.MinNumberOfGuards < 0 || gameMode.NumberOfGuards >= itemConstraints.MinNumberOfGuards);
}
