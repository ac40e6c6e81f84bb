namespace Backend.Events;

/// <summary>Divides the participants of an event into reward groups: one each for the first three places, then one for every few per cent.</summary>
/// <param name="step">The size of a group, in per cent of the participants.</param>
internal sealed class EventPlaces(EventScores scores, string eventId, uint step)
{
    private const int Podium = 3;
    private const int LastGroup = 5;

    private readonly int _players = scores.Count(eventId);

    /// <returns>The group, from 1; 0 for a place outside all groups.</returns>
    public int GetGroup(int place) => Enumerable.Range(1, LastGroup).FirstOrDefault(group => place <= GetLastPlace(group));

    /// <summary>The lowest score of a group; 0 while the group is empty.</summary>
    public int GetMinScore(int group) => scores.FindScoreAt(eventId, GetLastPlace(group));

    public int GetPercentage(int place) => _players == 0 ? 0 : (int)Math.Ceiling(place * 100.0 / _players);

    private int GetLastPlace(int group) => group <= Podium ? group : Math.Max(Podium, (int)(_players * (group - Podium) * step / 100));
}
