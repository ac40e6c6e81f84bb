using Backend.Storage;
using Protos;

namespace Backend.Events;

/// <summary>The rankings of all live events.</summary>
internal sealed class EventScores(Database database)
{
    private const int Day = 24 * 60 * 60;

    /// <summary>Seconds after an event's end during which players can ask for their result and claim rewards.</summary>
    private const int SecondsToClaim = 60 * Day;

    /// <summary>The number of scores that are deleted at once. An event can have so many that all of them would block other requests.</summary>
    private const int MostToForget = 500;

    /// <summary>True if the event's scores may have been deleted, so that no more ranks can be given.</summary>
    public static bool IsForgotten(Event evt, long now) => (long)evt.EndsAt < now - SecondsToClaim;

    /// <summary>Stores a player's score. Players without points are not ranked.</summary>
    public void Update(string playerId, Event evt)
    {
        if (evt.Score > 0)
            database.Change("INSERT INTO event_scores VALUES (?1, ?2, ?3, ?4) ON CONFLICT DO UPDATE SET score = excluded.score WHERE score != excluded.score", evt.Id, playerId, evt.Score, (long)evt.EndsAt);
    }

    public void Remove(string playerId) => database.Change("DELETE FROM event_scores WHERE player = ?1", playerId);

    /// <summary>Deletes some of the scores that are no longer needed. Each login calls this.</summary>
    public void Forget(long now) =>
        database.Change("DELETE FROM event_scores WHERE (event, player) IN (SELECT event, player FROM event_scores WHERE ends_at < ?1 LIMIT ?2)", now - SecondsToClaim, MostToForget);

    public List<(string PlayerId, int Score)> FindBest(string eventId, int count) =>
        database.Read("SELECT player, score FROM event_scores WHERE event = ?1 ORDER BY score DESC LIMIT ?2", static row => (row.GetString(0), row.GetInt32(1)), eventId, count);

    public int Count(string eventId) => (int)(long)database.Find("SELECT COALESCE(SUM(players), 0) FROM event_score_counts WHERE event = ?1", eventId)!;

    /// <summary>The rank that a score would have, from 1.</summary>
    public int FindPlace(string eventId, int score) => 1 + (int)(long)database.Find("SELECT COALESCE(SUM(players), 0) FROM event_score_counts WHERE event = ?1 AND score > ?2", eventId, score)!;

    /// <summary>The score at a place in the ranking; 0 if the ranking is shorter.</summary>
    public int FindScoreAt(string eventId, int place) =>
        (int)(long)(database.Find("SELECT score FROM event_scores WHERE event = ?1 ORDER BY score DESC LIMIT 1 OFFSET ?2", eventId, place - 1) ?? 0L);
}
