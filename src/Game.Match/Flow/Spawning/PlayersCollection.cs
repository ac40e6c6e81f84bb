using System.Numerics;
using Engine.Network;
using Game.Match.Animals;
using Game.Match.Hosting;
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Teams;

namespace Game.Match.Flow;

/// <summary>The match server's register of players, bots and guards.</summary>
public sealed partial class PlayersCollection(TeamManager teamManager)
{
    /// <summary>The largest distance in world units at which a screen shows an animal, also a wide screen and with binoculars.</summary>
    private const float SightDistance = 20;

    private readonly List<SceneObject> _allInGamePlayers = [];
    private readonly List<SceneObject> _botsInGame = [];
    private readonly List<SceneObject> _guardsInGame = [];
    private readonly List<PlayerProfile> _playersDied = [];
    private readonly Dictionary<string, int> _disconnectedPlayer = [];
    private readonly List<(string Team, int Sum, int Count)> _teamSums = [];
    private readonly List<int> _averagesAlive = [];
    private readonly List<int> _averagesDead = [];
    private int _mostKills;

    /// <summary>The people in the match, without bots.</summary>
    public PlayersPoolManager RealPlayersPool { get; } = new();

    /// <summary>The spectator objects of players who died, by player id.</summary>
    public PlayersPoolManager SpectatorsPool { get; } = new();

    /// <summary>Players and bots who are alive.</summary>
    public IReadOnlyList<SceneObject> AllInGamePlayers => _allInGamePlayers;

    public IReadOnlyList<SceneObject> BotsInGame => _botsInGame;

    public IReadOnlyList<SceneObject> GuardsInGame => _guardsInGame;

    /// <summary>Registers a player and, for a person, spawns the object for the connection.</summary>
    public void AddPlayerInGame(SceneObject player, bool isBot, NetworkConnection? connection)
    {
        var profile = ProfileOf(player);
        if (isBot)
            _botsInGame.Add(player);
        else
            RealPlayersPool.AddPlayerWithConnection(player, profile.PlayerId, connection);

        _allInGamePlayers.Add(player);
        teamManager.AddPlayer(profile.TeamId, NetIdOf(player));
    }

    /// <summary>Removes a player; false when a part of the register did not contain the player.</summary>
    public bool RemovePlayer(SceneObject player)
    {
        var wasListed = _botsInGame.Remove(player) | RealPlayersPool.RemovePlayer(player);
        return wasListed & _allInGamePlayers.Remove(player) & teamManager.Retire(NetIdOf(player));
    }

    public void AddGuard(SceneObject guard) => _guardsInGame.Add(guard);

    public bool RemoveGuard(SceneObject guard) => _guardsInGame.Remove(guard);

    /// <summary>Whether a person, alive or spectating, could see something appear at a place.</summary>
    public bool IsInSight(Vector3 place) => IsNear(RealPlayersPool, place) || IsNear(SpectatorsPool, place);

    public void OnPlayerDied(SceneObject player) => _playersDied.Add(ProfileOf(player));

    public bool IsPlayerConnected(string playerId) => IsRealPlayer(playerId) || IsSpectator(playerId);

    public bool IsSpectator(string playerId) => SpectatorsPool.HasPlayerInPool(playerId);

    public bool IsRealPlayer(string playerId) => RealPlayersPool.HasPlayerInPool(playerId);

    public bool IsRealPlayer(NetworkConnection connection) => RealPlayersPool.HasPlayerInPool(connection);

    public bool IsRealPlayerConnect(string playerId) => IsPlayerConnected(playerId) && !_disconnectedPlayer.ContainsKey(playerId);

    /// <summary>Stores the tick at which a player left. Only the first time counts until the player returns.</summary>
    public void AddPlayerDisconnect(string playerId, int disconnectionTick)
    {
        if (IsRealPlayer(playerId))
            _disconnectedPlayer.TryAdd(playerId, disconnectionTick);
    }

    /// <summary>The tick at which a player left; -1 for a player who is connected.</summary>
    public int GetTicksSinceDisconnect(string playerId) => _disconnectedPlayer.GetValueOrDefault(playerId, -1);

    /// <summary>Gives a returning player the character or spectator object back.</summary>
    public void ClientReconnection(string playerId, NetworkConnection connection)
    {
        var isSpectator = IsSpectator(playerId);
        var isPlayer = IsRealPlayer(playerId);
        if (isSpectator)
            SpectatorsPool.ReplaceConnection(playerId, connection, addConnectionInternal: true);

        if (isPlayer)
            RealPlayersPool.ReplaceConnection(playerId, connection, addConnectionInternal: !isSpectator);

        _disconnectedPlayer.Remove(playerId);
        if (isSpectator || isPlayer)
            return;

        const string Text = "[SendClientDisconnect] PlayersCollection.ClientReconnection() :: Unable to find player object! DISCONNECTING | playerId: ";
        ServerLog.LogError(Text + "{playerID}", playerId);
        connection.SendError(MatchErrorType.PlayerNotFound_01, Text + playerId);
    }

    public NetworkConnection? GetConnection(string playerId) => (IsSpectator(playerId) ? SpectatorsPool : RealPlayersPool).GetConnectionById(playerId);

    /// <summary>A player's connection if it can receive objects; null otherwise.</summary>
    public NetworkConnection? GetConnectReady(string playerId) => GetConnection(playerId) is { IsReady: true } ready ? ready : null;

    /// <summary>Gives the connection of a player who died a spectator object.</summary>
    public void ReplacePlayerBySpectator(SceneObject spectator, SceneObject player) =>
        SpectatorsPool.AddPlayerWithOldPlayer(spectator, ProfileOf(player).PlayerId, player.GetComponent<NetworkIdentity>()!.Connection);

    /// <summary>The id of the player with most kills. In a tie, the first player to reach the number keeps the place.</summary>
    public string PlayerWithMostKills { get; private set; } = "";

    public void CalcPlayerWithMostKills(string playerId, int kills)
    {
        if (kills > _mostKills)
            (PlayerWithMostKills, _mostKills) = (playerId, kills);
    }

    /// <summary>The average character trophies of the people in the match.</summary>
    public int AverageMatchCharTrophies() => AverageOf(static profile => profile.MatchMakerCharScore);

    public int AverageMatchPlayerTrophies() => AverageOf(static profile => profile.Score);

    /// <summary>Averages a value over each of the other teams: over its living members, and over its dead ones, the latest team first.</summary>
    /// <remarks>The lists are valid until the next call.</remarks>
    public void CalcPlayerListOnDeath(string teamId, Func<PlayerProfile, int> value, out IReadOnlyList<int> alive, out IReadOnlyList<int> dead)
    {
        foreach (var player in _allInGamePlayers)
            AddToTeam(ProfileOf(player), teamId, value);

        TakeAverages(_averagesAlive);
        for (var i = _playersDied.Count - 1; i >= 0; i--)
            AddToTeam(_playersDied[i], teamId, value);

        TakeAverages(_averagesDead);
        (alive, dead) = (_averagesAlive, _averagesDead);
    }

    private void AddToTeam(PlayerProfile profile, string ownTeam, Func<PlayerProfile, int> value)
    {
        if (profile.TeamId == ownTeam)
            return;

        for (var i = 0; i < _teamSums.Count; i++)
        {
            if (_teamSums[i].Team != profile.TeamId)
                continue;

            _teamSums[i] = (profile.TeamId, _teamSums[i].Sum + value(profile), _teamSums[i].Count + 1);
            return;
        }

        _teamSums.Add((profile.TeamId, value(profile), 1));
    }

    private void TakeAverages(List<int> averages)
    {
        averages.Clear();
        foreach (var (_, sum, count) in _teamSums)
            averages.Add(sum / count);

        _teamSums.Clear();
    }

    private int AverageOf(Func<PlayerProfile, int> value)
    {
        var players = RealPlayersPool.Players;
        return players.Count == 0 ? 0 : players.Sum(player => value(ProfileOf(player))) / players.Count;
    }

    private static PlayerProfile ProfileOf(SceneObject player) =>
        player.GetComponent<PlayerController>() is { Profile: { } profile }
            ? profile
            : throw new InvalidOperationException($"{player.Name} has no player profile.");

    private static bool IsNear(PlayersPoolManager people, Vector3 place)
    {
        foreach (var person in people.Players)
        {
            // The objects of people who have left the match stay in it.
            if (person.Exists() && person.GetComponent<NetworkIdentity>() is { Connection: not null } && Vector3.DistanceSquared(person.Transform.Position, place) < SightDistance * SightDistance)
                return true;
        }

        return false;
    }

    private static uint NetIdOf(SceneObject player) => player.GetComponent<PlayerController>()!.NetId;
}
