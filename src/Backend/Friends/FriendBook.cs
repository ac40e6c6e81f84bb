using Backend.Hosting;
using Backend.Storage;

namespace Backend.Friends;

/// <summary>Stores friendships and friend requests.</summary>
internal sealed class FriendBook(Transaction transaction)
{
    /// <summary>Unanswered requests expire after this time, since a player can have only a limited number.</summary>
    private const int SecondsToAnswer = 14 * 24 * 60 * 60;

    /// <summary>If a full list contains this number of requests from one address, the oldest of them gives way to a new request.</summary>
    private const int RequestsPerAddress = 10;

    private readonly Database _database = transaction.Database;
    private readonly long _oldest = transaction.Now - SecondsToAnswer;

    public IReadOnlyList<string> FindFriends(string playerId) => ReadIds("SELECT friend FROM friends WHERE player = ?1", playerId);

    public int CountFriends(string playerId) => (int)(long)_database.Find("SELECT COUNT(*) FROM friends WHERE player = ?1", playerId)!;

    public bool AreFriends(string playerId, string other) => _database.Find("SELECT 1 FROM friends WHERE player = ?1 AND friend = ?2", playerId, other) != null;

    /// <summary>The players whose requests wait for this player's answer, newest first.</summary>
    public IReadOnlyList<string> FindReceived(string playerId) => ReadIds("SELECT requestor FROM friend_requests WHERE requestee = ?1 AND NOT is_declined AND sent_at > ?2 ORDER BY sent_at DESC", playerId, _oldest);

    /// <summary>The players to whom this player has sent a request. Declined requests look pending until they expire.</summary>
    public IReadOnlyList<string> FindSent(string playerId) => ReadIds("SELECT requestee FROM friend_requests WHERE requestor = ?1 AND NOT is_declined AND sent_at > ?2", playerId, _oldest);

    /// <summary>When a request was sent, and whether it was declined; null without a request.</summary>
    public (long SentAt, bool IsDeclined)? FindRequest(string requestor, string requestee) =>
        _database.Read("SELECT sent_at, is_declined FROM friend_requests WHERE requestee = ?1 AND requestor = ?2 AND sent_at > ?3", static row => (row.GetInt64(0), row.GetBoolean(1)), requestee, requestor, _oldest) is [var request]
            ? request
            : null;

    public void AddRequest(string requestor, string requestee)
    {
        _database.Change("DELETE FROM friend_requests WHERE requestee = ?1 AND sent_at <= ?2", requestee, _oldest);
        _database.Change("INSERT OR REPLACE INTO friend_requests VALUES (?1, ?2, ?3, 0, ?4)", requestee, requestor, transaction.Now, Origin.GetCrowd(transaction.Origin));
    }

    /// <summary>Deletes the oldest request from the address with most requests to a
    /// player, except if they are few or come from the present caller's address.</summary>
    /// <returns>True if a request was deleted.</returns>
    public bool DropOneOfCrowd(string requestee) => _database.Change(
        """
        DELETE FROM friend_requests WHERE requestee = ?1 AND requestor = (
          SELECT requestor FROM friend_requests WHERE requestee = ?1 AND NOT is_declined AND crowd = (
            SELECT crowd FROM friend_requests WHERE requestee = ?1 AND NOT is_declined AND crowd NOT IN (0, ?2) GROUP BY crowd HAVING COUNT(*) >= ?3 ORDER BY COUNT(*) DESC LIMIT 1)
          ORDER BY sent_at LIMIT 1)
        """,
        requestee, Origin.GetCrowd(transaction.Origin), RequestsPerAddress) > 0;

    public void Decline(string requestor, string requestee) => _database.Change("UPDATE friend_requests SET is_declined = 1 WHERE requestee = ?1 AND requestor = ?2", requestee, requestor);

    public void Befriend(string playerId, string other)
    {
        _database.Change("DELETE FROM friend_requests WHERE (requestee = ?1 AND requestor = ?2) OR (requestee = ?2 AND requestor = ?1)", playerId, other);
        _database.Change("INSERT OR IGNORE INTO friends VALUES (?1, ?2), (?2, ?1)", playerId, other);
    }

    public void Part(string playerId, string other) => _database.Change("DELETE FROM friends WHERE (player = ?1 AND friend = ?2) OR (player = ?2 AND friend = ?1)", playerId, other);

    public void Remove(string playerId)
    {
        foreach (var friend in FindFriends(playerId))
            Part(playerId, friend);

        _database.Change("DELETE FROM friend_requests WHERE requestee = ?1", playerId);
        _database.Change("DELETE FROM friend_requests WHERE requestor = ?1", playerId);
    }

    private List<string> ReadIds(string query, params object[] values) => _database.Read(query, static row => row.GetString(0), values);
}
