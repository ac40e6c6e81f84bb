using Backend.Storage;

namespace Backend.Matches;

/// <summary>Knows, also after a restart, whose results are still to come: a match counts once for each player who was sent there, and for nobody else.</summary>
internal static class DueResults
{
    /// <summary>Notes that a player is on his way to a match.</summary>
    public static void Await(Transaction transaction, string matchId, string playerId) => transaction.Once(Name(matchId, playerId));

    public static bool IsDue(Transaction transaction, string matchId, string playerId) => transaction.Did(Name(matchId, playerId));

    /// <summary>True when a result may count; no further one of the same match does.</summary>
    public static bool Take(Transaction transaction, string matchId, string playerId) => transaction.Take(Name(matchId, playerId));

    private static string Name(string matchId, string playerId) => $"due:{matchId}:{playerId}";
}
