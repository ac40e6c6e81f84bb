namespace Backend.Hosting;

/// <summary>The sessions of all players who are online.</summary>
internal sealed class Sessions
{
    private readonly Dictionary<string, Session> _sessions = [];

    public IReadOnlyCollection<Session> All => _sessions.Values;

    public IReadOnlyCollection<string> PlayerIds => _sessions.Keys;

    public Session? Find(string playerId) => _sessions.GetValueOrDefault(playerId);

    /// <summary>Adds a session, and kicks an earlier one of the same player.</summary>
    public void Enter(string playerId, Session session)
    {
        if (_sessions.TryGetValue(playerId, out var earlier) && earlier != session)
            earlier.Kick();

        _sessions[playerId] = session;
    }

    public bool Leave(string playerId, Session session) => Find(playerId) == session && _sessions.Remove(playerId);
}
