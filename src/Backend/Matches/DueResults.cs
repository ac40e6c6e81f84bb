using Backend.Storage;

namespace Backend.Matches;

/// <summary>Knows, also after a restart, whose results are still to come: a match counts once for each player who was sent there, and for nobody else.</summary>
internal static class DueResults
{
    /// <summary>A match server that was killed never reports some of its players; others wait on the disk of a machine that may be back one day.</summary>
    private const long LongestWait = 30 * 24 * 60 * 60;

    /// <summary>Notes that a player is on his way to a match.</summary>
    public static void Await(Transaction transaction, string matchId, string playerId)
    {
        transaction.Database.Change("DELETE FROM due_results WHERE since < ?1", transaction.Now - LongestWait);
        transaction.Database.Change("INSERT OR IGNORE INTO due_results VALUES (?1, ?2, ?3)", matchId, playerId, transaction.Now);
    }

    public static bool IsDue(Transaction transaction, string matchId, string playerId) =>
        transaction.Database.Find("SELECT 1 FROM due_results WHERE match = ?1 AND player = ?2", matchId, playerId) != null;

    /// <summary>True when a result may count; no further one of the same match does.</summary>
    public static bool Take(Transaction transaction, string matchId, string playerId) =>
        transaction.Database.Change("DELETE FROM due_results WHERE match = ?1 AND player = ?2", matchId, playerId) > 0;
}
