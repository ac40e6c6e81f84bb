namespace Backend.Matches;

/// <summary>Counts how often in a row players were sent to a match and never came, since accounts that do so on purpose would keep everybody else out.</summary>
/// <remarks>Match servers ask about each player whom they do not know yet, however soon he leaves again; their reports of a room name the others.</remarks>
internal sealed class NoShows(TimeProvider clock)
{
    /// <summary>Players change their minds, and connections are lost on the way.</summary>
    private const int Forgivable = 3;

    private const int FewPlayers = 1000;

    private static readonly TimeSpan Memory = TimeSpan.FromMinutes(10);

    private readonly Dictionary<string, (int Times, long SentAt)> _missing = [];

    private int _mostPlayers = FewPlayers;

    /// <summary>The player will probably not come this time either.</summary>
    public bool IsLikely(string playerId) => _missing.TryGetValue(playerId, out var missing) && missing.Times >= Forgivable && !IsOver(missing.SentAt);

    /// <summary>A player is sent to a match.</summary>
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

    /// <summary>A player has come to a match, or has finished it.</summary>
    public void Come(string playerId) => _missing.Remove(playerId);

    private bool IsOver(long sentAt) => clock.GetElapsedTime(sentAt) > Memory;
}
