/*
 * Keeps a list and several dictionaries in step, so that a player's object can be found by id or
 * connection, and the id or connection by object. Adding and removing change them together. A
 * connection is optional, so the map by connection can hold fewer entries than the others. Two of
 * the add methods also spawn the object, one after registering it and one before.
 * ReplaceConnection leaves the object and its id alone and exchanges only the connection.
 */
using Engine.Network;

namespace Game.Match.Flow;

/// <summary>Finds players by their id, their connection or their object.</summary>
public sealed partial class PlayersPoolManager
{
    private readonly List<SceneObject> _allPlayers = [];
    private readonly Dictionary<string, SceneObject> _playerById = [];
    private readonly Dictionary<SceneObject, string> _playerIdByPlayer = [];
    private readonly Dictionary<NetworkConnection, SceneObject> _playerByConnection = [];
    /// <summary>
    /// Holds an entry for each registered player, null without a connection, so that the indexer
    /// can be used once the player is known.
    /// </summary>
    private readonly Dictionary<SceneObject, NetworkConnection?> _connectionByPlayer = [];

    public int Count => _allPlayers.Count;

    public IReadOnlyList<SceneObject> Players => _allPlayers;

    [Dependency] private static partial NetworkServer Server { get; }

    /// <summary>
    /// The id must be new: a duplicate throws at the first Add, before any collection has changed.
    /// </summary>
    public void AddPlayer(SceneObject player, string playerId, NetworkConnection? connection)
    {
        _playerById.Add(playerId, player);
        _playerIdByPlayer.Add(player, playerId);
        _connectionByPlayer.Add(player, connection);
        _allPlayers.Add(player);
        if (connection != null)
            _playerByConnection.Add(connection, player);
    }

    /// <summary>Adds a player and spawns the object. With a connection, the object replaces the connection's previous one.</summary>
    public void AddPlayerWithConnection(SceneObject player, string playerId, NetworkConnection? connection)
    {
        // Registered before the spawn, so code that runs during it can already find the player
        // here.
        AddPlayer(player, playerId, connection);
        ServerSpawnController.SpawnPlayer(player);
        if (connection == null)
            Server.Spawn(player);
        else
            Server.ReplacePlayer(connection, player);
    }

    /// <summary>Adds a player whose object replaces the connection's previous one.</summary>
    public void AddPlayerWithOldPlayer(SceneObject newPlayer, string playerId, NetworkConnection? connection)
    {
        ServerSpawnController.SpawnPlayer(newPlayer);
        if (connection == null)
            Server.Spawn(newPlayer);
        else
            Server.ReplacePlayer(connection, newPlayer);

        AddPlayer(newPlayer, playerId, connection);
    }

    /// <summary>Removes a player; false when the player was not registered.</summary>
    public bool RemovePlayer(SceneObject player)
    {
        // A second removal of the same object finds no id and returns false before the other
        // collections are touched.
        if (!_playerIdByPlayer.Remove(player, out var playerId))
            return false;

        _playerById.Remove(playerId);
        _allPlayers.Remove(player);
        if (_connectionByPlayer.Remove(player, out var connection) && connection != null)
            _playerByConnection.Remove(connection);

        return true;
    }

    /// <summary>Connects a returning player with the existing object.</summary>
    public void ReplaceConnection(string playerId, NetworkConnection? connection, bool addConnectionInternal)
    {
        // Throws for an unknown id. ClientReconnection therefore asks HasPlayerInPool first.
        var player = _playerById[playerId];
        // Without this removal, the former connection would still lead to the player.
        if (_connectionByPlayer[player] is { } before)
            _playerByConnection.Remove(before);

        // When false, only the maps change. ClientReconnection uses that for the character of a
        // player whose spectator object has just been given the connection.
        if (addConnectionInternal && connection != null)
            Server.ReplacePlayer(connection, player);

        _connectionByPlayer[player] = connection;
        if (connection != null)
            _playerByConnection[connection] = player;
    }

    public NetworkConnection? GetConnectionById(string playerId) =>
        _playerById.TryGetValue(playerId, out var player) ? _connectionByPlayer[player] : null;

    public SceneObject? GetPlayerObject(string playerId) => _playerById.GetValueOrDefault(playerId);

    public SceneObject? GetPlayerObject(NetworkConnection connection) => _playerByConnection.GetValueOrDefault(connection);

    public bool HasPlayerInPool(string playerId) => _playerById.ContainsKey(playerId);

    public bool HasPlayerInPool(NetworkConnection connection) => _playerByConnection.ContainsKey(connection);
}
