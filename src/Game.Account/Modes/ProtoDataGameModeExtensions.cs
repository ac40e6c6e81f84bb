using Protos;

namespace Game.Account.Modes;

public static class ProtoDataGameModeExtensions
{
    public static GameModeType GetGameModeType(this DataGameMode mode) => GameModeExtensions.GetModeFromString(mode.Key);

    public static int GetMaxPlayers(this DataGameMode mode) => (int)(mode.TeamSize * mode.TotalTeams);

    /// <summary>Whether parties of these sizes fit into a match's teams, each party into one team.</summary>
    public static bool HasRoomFor(this DataGameMode mode, IReadOnlyList<int> parties) =>
        parties.Sum() <= mode.GetMaxPlayers()

        // Single players fit wherever the larger parties leave a place.
        && TeamAssignment.Find([.. parties.Where(static people => people > 1).Select(static people => (people, -1))], (int)mode.TotalTeams, (int)mode.TeamSize) != null;
}
