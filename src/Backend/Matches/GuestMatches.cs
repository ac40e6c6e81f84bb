using Protos;

namespace Backend.Matches;

/// <summary>The matches of guests that have not ended.</summary>
/// <param name="GameMode">What is played.</param>
/// <param name="Config">The game configuration, which names the animals that guests can be.</param>
/// <param name="AllowsLuggage">They know each other, or nobody else can come.</param>
internal sealed record GuestMatches(string GameMode, ConfigGameInfo Config, bool AllowsLuggage)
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

    /// <summary>False when there is no such match, or its end is known.</summary>
    public bool Finish(string matchId)
    {
        if (!Contains(matchId) || !_finished.Add(matchId))
            return false;

        ForgetIfOver(matchId);
        return true;
    }

    /// <summary>Results of a match may come before and after its end.</summary>
    private void ForgetIfOver(string matchId)
    {
        if (_finished.Contains(matchId) && _players[matchId].Count == 0)
        {
            _players.Remove(matchId);
            _finished.Remove(matchId);
        }
    }
}
