/*
 * Brings players into a match on the server and handles their return and departure. OnPlayerReady
 * files a player in _playersConnected and goes on at once only if _spawnerServer is set; otherwise
 * SendSceneToConnectedPlayers resumes with those filed. A local connection is spawned directly,
 * while a remote one gets the arena's name and comes back through OnPlayerSceneLoaded. Both routes
 * end in SpawnPlayer, which chooses between a new character and a reconnection. Failures go to
 * Refuse, which logs them and tells the client.
 */
using Engine.Network;
using Game.Match.Animals;
using Game.Match.Hosting;
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Status;
using Game.Match.Teams;
using Game.Platform.Reporting;

namespace Game.Match.Flow;

/// <remarks>
/// A player comes in three steps: the metagame server vouches for him, his client is told the arena, and once it has
/// loaded that, his character is spawned. Whoever comes back goes the same way and finds his character again.
/// </remarks>
public partial class MatchReferee
{
    /// <summary>
    /// Keyed by player id. Entries stay after the spawn, because OnPlayerSceneLoaded looks up
    /// returning players here too.
    /// </summary>
    private readonly Dictionary<string, PlayerSpawnDelay> _playersConnected = [];

    private void OnPlayerReady(string playerId, string token, string teamId, int estimatedSeconds, NetworkConnection connection)
    {
        // A returning player keeps his filed profile and team, so only the arena has to be sent.
        if (PlayersCollection.IsPlayerConnected(playerId))
        {
            SendScene(connection);
            return;
        }

        if (_networkServer.GetPlayerProfileAnswer(playerId) is not { } profile)
        {
            Refuse(connection, MatchErrorType.PlayerNotFound_08, playerId, "the player has no profile");
            return;
        }

        profile.TeamId = teamId;
        var player = new PlayerSpawnDelay(profile, teamId, estimatedSeconds, connection, HasSpawned: false);
        _playersConnected[playerId] = player;
        // The entry is filed before this return, or SendSceneToConnectedPlayers would miss whoever
        // came early.
        if (_spawnerServer == null)
            return;

        // A local client shares the program, and so the loaded arena, with the server.
        if (connection.IsLocal)
            SpawnPlayer(playerId, player);
        else
            SendScene(connection);
    }

    private void SendSceneToConnectedPlayers()
    {
        // Loops over a copy, because SpawnPlayer writes to the dictionary meanwhile.
        foreach (var (playerId, player) in _playersConnected.ToArray())
        {
            if (player.Connection.IsLocal)
                SpawnPlayer(playerId, player);
            else
                SendScene(player.Connection);
        }
    }

    private void OnPlayerSceneLoaded(NetworkConnection connection, string playerId)
    {
        // The filed entry may hold an older connection, so the one that reports the loaded arena
        // replaces it.
        if (_playersConnected.TryGetValue(playerId, out var player) && _spawnerServer != null)
            SpawnPlayer(playerId, player with { Connection = connection });
        else
            Refuse(connection, MatchErrorType.PlayerNotFound_04, playerId, "nobody waits for the player");
    }

    private void SpawnPlayer(string playerId, PlayerSpawnDelay player)
    {
        // Catching here lets SendSceneToConnectedPlayers go on to the next player when one spawn
        // fails.
        try
        {
            if (PlayersCollection.IsPlayerConnected(playerId))
                OnPlayerReconnect(playerId, player.Connection);
            else
                SpawnNewPlayer(player);

            // Not reached after an exception, so a failed first spawn leaves HasSpawned false.
            _playersConnected[playerId] = player with { HasSpawned = true };
        }
        catch (Exception exception)
        {
            ObservabilityToolsWrapper.RecordException(exception);
            ServerLog.LogException(exception, "[SendClientDisconnect] Exception at MatchReferee.SpawnPlayer() :: MatchID:{matchID}", _networkServer.MatchId);
            Refuse(player.Connection, MatchErrorType.UnhandledException_01, playerId, "the player could not be spawned");
        }
    }

    private void SpawnNewPlayer(PlayerSpawnDelay player)
    {
        // Looked up before the spawn, so that the new character cannot be found as its own
        // teammate.
        var teammate = TeamManager.GetTeamObjects(player.TeamId, strongOnly: false).Find(static member => member.Exists());
        var character = _spawnerServer!.SpawnRealPlayer(player.Profile, teammate);
        PlayersCollection.AddPlayerInGame(character, isBot: false, player.Connection);
        // In a state that is neither PreLobby nor started, the player gets no message here.
        if (State == MatchState.PreLobby)
            OnFirstPlayerConnects(player.EstimatedSeconds);
        else if (State.HasStarted())
            SendInitialData(character);
    }

    private void OnPlayerReconnect(string playerId, NetworkConnection connection)
    {
        // Comes first, because SendInitialData asks PlayersCollection for the connection by player
        // id.
        PlayersCollection.ClientReconnection(playerId, connection);
        var character = PlayersCollection.RealPlayersPool.GetPlayerObject(playerId);
        if (State == MatchState.Running && character.Exists())
            SendInitialData(character);
    }

    private void OnPlayerDisconnect(NetworkConnection connection)
    {
        var character = PlayersCollection.RealPlayersPool.GetPlayerObject(connection);
        // A connection without a character, such as one that ends while its arena still loads,
        // leaves nothing to record.
        if (character.Exists())
            PlayersCollection.AddPlayerDisconnect(ProfileOf(character).PlayerId, Tick);
    }

    private void SendInitialData(SceneObject character)
    {
        // Sends nothing without a ready connection. The counts travel as bytes, so each must stay
        // within 255 to arrive unchanged.
        if (PlayersCollection.GetConnectReady(ProfileOf(character).PlayerId) is { } connection)
            TargetInitialData(connection, new MatchInitialStruct(0, (byte)PlayersCollection.AllInGamePlayers.Count, (byte)PlayersCollection.GuardsInGame.Count, 0, 0));
    }

    private void Refuse(NetworkConnection connection, MatchErrorType type, string playerId, string reason)
    {
        ServerLog.LogError("[SendClientDisconnect] {error} :: MatchID:{matchID} {reason} | id: {playerID}", type, _networkServer.MatchId, reason, playerId);
        connection.SendError(type, $"[SendClientDisconnect] MatchID:{_networkServer.MatchId} {reason} | id: {playerId}");
    }

    private static void SendScene(NetworkConnection connection) =>
        connection.Send(new SceneMessage(Core.CurrentRuleset.ArenaSceneName));

    private static PlayerProfile ProfileOf(SceneObject player) => player.GetComponent<PlayerController>()!.Profile!;
}
