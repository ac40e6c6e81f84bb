using Backend.Storage;

namespace Backend.Matches;

/// <summary>Stores which players were sent to which match. Each of them gets one
/// result per match, and nobody else gets any, also after a restart.</summary>
internal static class DueResults
{
    /// <summary>Seconds for which a result can still arrive. Some never do, because a match
    /// server was killed; others wait on the disk of a machine that may be repaired.</summary>
    private const long LongestWait = 30 * 24 * 60 * 60;

    /// <summary>Records that a player is being sent to a match.</summary>
    public static void Await(Transaction transaction, string matchId, string playerId)
    {
        transaction.Database.Change("DELETE FROM due_results WHERE since < ?1", transaction.Now - LongestWait);
        transaction.Database.Change("INSERT OR IGNORE INTO due_results VALUES (?1, ?2, ?3)", matchId, playerId, transaction.Now);
    }

    public static bool IsDue(Transaction transaction, string matchId, string playerId) =>
        transaction.Database.Find("SELECT 1 FROM due_results WHERE match = ?1 AND player = ?2", matchId, playerId) != null;

    /// <summary>Claims a player's result of a match. True only the first time, and only for players who were sent there.</summary>
    public static bool Take(Transaction transaction, string matchId, string playerId) =>
        transaction.Database.Change("DELETE FROM due_results WHERE match = ?1 AND player = ?2", matchId, playerId) > 0;
}
