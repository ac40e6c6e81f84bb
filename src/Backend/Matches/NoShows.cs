namespace Backend.Matches;

/// <summary>Counts how often in a row a player was sent to a match and never came.
/// Accounts that do so on purpose would otherwise block all rooms.</summary>
/// <remarks>Players count as arrived when a match server asks about them, even if they leave at once, or names them in a report of its room.</remarks>
internal sealed class NoShows(TimeProvider clock)
{
    /// <summary>The number of missed matches without consequences, since players change their minds and connections fail.</summary>
    private const int ForgivenMatches = 3;

    private const int FewPlayers = 1000;

    private static readonly TimeSpan TimeToForget = TimeSpan.FromMinutes(10);

    private readonly Dictionary<string, (int Times, long SentAt)> _missing = [];

    private int _mostPlayers = FewPlayers;

    /// <summary>True if the player will probably not come this time either.</summary>
    public bool IsLikely(string playerId) => _missing.TryGetValue(playerId, out var missing) && missing.Times >= ForgivenMatches && !IsOver(missing.SentAt);

    /// <summary>Records that a player is sent to a match.</summary>
    public void Send(string playerId)
    {
        var earlier = _missing.TryGetValue(playerId, out var missing) && !IsOver(missing.SentAt) ? missing.Times : 0;
        _missing[playerId] = (earlier + 1, clock.GetTimestamp());
        if (_missing.Count <= _mostPlayers)
            return;

        foreach (var (id, (_, sentAt)) in _missing)
        {
            if (IsOver(sentAt))
                _missing.Remove(id);
        }

        _mostPlayers = Math.Max(FewPlayers, 2 * _missing.Count);
    }

    /// <summary>Resets the count of a player who has entered or finished a match.</summary>
    public void Come(string playerId) => _missing.Remove(playerId);

    private bool IsOver(long sentAt) => clock.GetElapsedTime(sentAt) > TimeToForget;
}
