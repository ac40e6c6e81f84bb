namespace Backend.Events;

/// <summary>Divides those who take part in an event into groups: the first three places, then some per cent each.</summary>
/// <param name="step">How many per cent.</param>
internal sealed class EventPlaces(EventScores scores, string eventId, uint step)
{
    private const int Podium = 3;
    private const int LastGroup = 5;

    private readonly int _players = scores.Count(eventId);

    /// <returns>From 1; 0 for whoever belongs to none.</returns>
    public int GetGroup(int place) => Enumerable.Range(1, LastGroup).FirstOrDefault(group => place <= GetLastPlace(group));

    /// <summary>The least score of a group; 0 while there is nobody in it.</summary>
    public int GetMinScore(int group) => scores.FindScoreAt(eventId, GetLastPlace(group));

    public int GetPercentage(int place) => _players == 0 ? 0 : (int)Math.Ceiling(place * 100.0 / _players);

    private int GetLastPlace(int group) => group <= Podium ? group : Math.Max(Podium, (int)(_players * (group - Podium) * step / 100));
}
