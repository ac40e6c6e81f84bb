using Protos;

namespace Backend.Matches;

/// <summary>The running matches of guests.</summary>
/// <param name="GameMode">The game mode of all these matches.</param>
/// <param name="Config">The game configuration, which lists the animals that guests can choose.</param>
internal sealed record GuestMatches(string GameMode, ConfigGameInfo Config)
{
    private readonly Dictionary<string, Dictionary<string, MatchPlayer>> _players = [];
    private readonly HashSet<string> _finished = [];

    public bool Contains(string matchId) => _players.ContainsKey(matchId);

    public IReadOnlyDictionary<string, MatchPlayer> GetPlayers(string matchId) => _players.GetValueOrDefault(matchId, []);

    public void Enter(string matchId, MatchPlayer player)
    {
        if (!_players.TryGetValue(matchId, out var players))
            _players.Add(matchId, players = []);

        players[player.Profile.Id] = player;
    }

    public void Leave(string matchId, string playerId)
    {
        if (_players.TryGetValue(matchId, out var players) && players.Remove(playerId))
            ForgetIfOver(matchId);
    }

    /// <summary>Marks a match as finished; false if there is no such match or it was finished before.</summary>
    public bool Finish(string matchId)
    {
        if (!Contains(matchId) || !_finished.Add(matchId))
            return false;

        ForgetIfOver(matchId);
        return true;
    }

    /// <summary>Removes a match that is finished and has no players left. Players' results may arrive before and after its end.</summary>
    private void ForgetIfOver(string matchId)
    {
        if (_finished.Contains(matchId) && _players[matchId].Count == 0)
        {
            _players.Remove(matchId);
            _finished.Remove(matchId);
        }
    }
}
