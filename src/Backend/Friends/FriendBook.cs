using Backend.Storage;

namespace Backend.Friends;

/// <summary>Who is a friend of whom, and who wants to be.</summary>
internal sealed class FriendBook(Database database)
{
    public IReadOnlyList<string> FindFriends(string playerId) => ReadIds("SELECT friend FROM friends WHERE player = ?1", playerId);

    public int CountFriends(string playerId) => (int)(long)database.Find("SELECT COUNT(*) FROM friends WHERE player = ?1", playerId)!;

    public bool AreFriends(string playerId, string other) => database.Find("SELECT 1 FROM friends WHERE player = ?1 AND friend = ?2", playerId, other) != null;

    /// <summary>Who waits for the player's answer, the last one first.</summary>
    public IReadOnlyList<string> FindReceived(string playerId) => ReadIds("SELECT requestor FROM friend_requests WHERE requestee = ?1 AND NOT is_declined ORDER BY sent_at DESC", playerId);

    /// <summary>From whom the player waits for an answer. Nobody learns that he was declined.</summary>
    public IReadOnlyList<string> FindSent(string playerId) => ReadIds("SELECT requestee FROM friend_requests WHERE requestor = ?1 AND NOT is_declined", playerId);

    /// <summary>When a request was sent, and whether it was declined.</summary>
    public (long SentAt, bool IsDeclined)? FindRequest(string requestor, string requestee) =>
        database.Read("SELECT sent_at, is_declined FROM friend_requests WHERE requestee = ?1 AND requestor = ?2", static row => (row.GetInt64(0), row.GetBoolean(1)), requestee, requestor) is [var request] ? request : null;

    public void AddRequest(string requestor, string requestee, long now) => database.Change("INSERT OR REPLACE INTO friend_requests VALUES (?1, ?2, ?3, 0)", requestee, requestor, now);

    public void Decline(string requestor, string requestee) => database.Change("UPDATE friend_requests SET is_declined = 1 WHERE requestee = ?1 AND requestor = ?2", requestee, requestor);

    public void Befriend(string playerId, string other)
    {
        database.Change("DELETE FROM friend_requests WHERE (requestee = ?1 AND requestor = ?2) OR (requestee = ?2 AND requestor = ?1)", playerId, other);
        database.Change("INSERT OR IGNORE INTO friends VALUES (?1, ?2), (?2, ?1)", playerId, other);
    }

    public void Part(string playerId, string other) => database.Change("DELETE FROM friends WHERE (player = ?1 AND friend = ?2) OR (player = ?2 AND friend = ?1)", playerId, other);

    public void Remove(string playerId)
    {
        foreach (var friend in FindFriends(playerId))
            Part(playerId, friend);

        database.Change("DELETE FROM friend_requests WHERE requestee = ?1", playerId);
        database.Change("DELETE FROM friend_requests WHERE requestor = ?1", playerId);
    }

    private List<string> ReadIds(string query, string playerId) => database.Read(query, static row => row.GetString(0), playerId);
}
