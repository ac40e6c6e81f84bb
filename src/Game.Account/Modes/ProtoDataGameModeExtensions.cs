using Protos;

namespace Game.Account.Modes;

public static class ProtoDataGameModeExtensions
{
    public static GameModeType GetGameModeType(this DataGameMode mode) => GameModeExtensions.GetModeFromString(mode.Key);

    public static int GetMaxPlayers(this DataGameMode mode) => (int)(mode.TeamSize * mode.TotalTeams);

    /// <summary>Whether parties of these sizes fit into a match's teams, each party into one team.</summary>
    public static bool HasRoomFor(this DataGameMode mode, IEnumerable<int> parties)
    {
        var free = Enumerable.Repeat((int)mode.TeamSize, (int)mode.TotalTeams).ToList();
        foreach (var size in parties.OrderDescending())
        {
            // The fullest team that can take the party, so that the others stay open for larger ones.
            free.Sort();
            var team = free.FindIndex(places => places >= size);
            if (team < 0)
                return false;

            free[team] -= size;
        }

        return true;
    }
}
