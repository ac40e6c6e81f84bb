using Engine.Network;
using Game.Match.Hosting;
using Game.Match.Input;
using Game.Match.Simulation;
using Game.Match.Status;
using Protos;

namespace Game.Match.Network;

/// <summary>Admits players to a match after asking the metagame server, and reports to it.</summary>
public sealed partial class GameNetworkServer
{
    [Dependency] private partial NetworkServer NetworkServer { get; }
    [Dependency] private static partial HostedMatch Shared { get; }
    [Dependency] private partial GameCore Core { get; }
    [Dependency] private static partial ServerDefines ServerDefines { get; }

    private const int StrangersLinesAMinute = 60;
    private const int PlayersErrorsAMinute = 5;

    private readonly QuenzaRoomRemoteInterface _roomRemote;
    private readonly IClusterServerInterface _clusterServer;
    private readonly Dictionary<string, LogQuota> _errorsOfPlayers = [];
    private readonly LogQuota _strangersLines = new(StrangersLinesAMinute);
    private int _clientsConnected;

    public GameNetworkServer(IClusterServerInterface clusterServer, QuenzaRoomRemoteInterface roomRemote)
    {
        MatchId = CurrentMatchId;
        LogInfo("Generated with matchId: {matchID}", MatchId);
        _clusterServer = clusterServer;
        _roomRemote = roomRemote;
        _roomRemote.SetMatchId(MatchId);
        _roomRemote.OnAuthorizedTeam += ForwardTeam;
    }

    /// <summary>The id of the match that this program hosts now.</summary>
    public static string CurrentMatchId => Shared.Id;

    public string MatchId { get; }

    /// <summary>The number of open connections, also of clients that are not admitted yet.</summary>
    public int ClientsConnected => _clientsConnected;

    public IClusterServerInterface QuenzaClusterInterface => _clusterServer;

    /// <summary>Whether the match takes a player. Without an id, the question is about players who were neither announced nor here before.</summary>
    public Func<string?, bool> HasPlaceFor { get; set; } = static _ => true;

    public Action<NetworkConnection>? OnConnectHandler { get; set; }

    public Action<ErrorMessage>? OnErrorHandler { get; set; }

    /// <summary>Raised when a client has disconnected.</summary>
    public event Action<NetworkConnection>? OnDisconnectHandler;

    /// <summary>
    /// Raised when a player was admitted, with the id, access token, team, expected duration of the lobby in seconds, and connection.
    /// </summary>
    public event Action<string, string, string, int, NetworkConnection>? PlayerReadyHandler;

    /// <summary>Raised when a player has loaded the arena, with the connection and the id of the player admitted on it.</summary>
    public event Action<NetworkConnection, string>? PlayerLoadedHandler;

    /// <summary>Raised when a player leaves this match for good, while the connection is still open.</summary>
    public event Action<string>? PlayerLeftHandler;

    /// <summary>Raised when the players of a team were admitted, with their ids and the id of the team.</summary>
    public event Action<string[], string>? OnAuthorizedTeam;

    /// <summary>Generates a new id for the next match of this program.</summary>
    public static void RenewMatchId() => Shared.Id = HostedMatch.NewId();

    /// <summary>Starts to accept clients; false when the port is not available.</summary>
    /// <param name="port">The port for UDP and TCP.</param>
    /// <param name="isLocal">Whether only the client inside this program may connect.</param>
    public bool StartServer(ushort port, bool isLocal)
    {
        UnregisterHandlers();
        RegisterHandlers();
        NetworkServer.RequiresAdmission = true;
        NetworkServer.IsLoopback = ServerDefines.IsLoopback;
        if (NetworkServer.Start(port, listen: !isLocal))
        {
            LogInfo("NetworkServer listening in Port {port}", port);
            return true;
        }

        UnregisterHandlers();
        LogError("Server: unable to start listening in port {port}", port);
        return false;
    }

    public void StopServer()
    {
        _roomRemote.OnAuthorizedTeam -= ForwardTeam;
        if (!NetworkServer.IsActive)
            return;

        LogInfo("StopServer");
        UnregisterHandlers();
        NetworkServer.DestroyObjects();
        NetworkServer.Stop();
        _clientsConnected = 0;
        _playerByConnection.Clear();
        _askedFor.Clear();
        _atTheDoor.Clear();
        _deferred.Clear();
    }

    public void SendToAll<T>(in T message) where T : IWireRecord<T> => NetworkServer.SendToAll(message);

    private void RegisterHandlers()
    {
        NetworkServer.Connected += OnConnect;
        NetworkServer.Disconnected += OnDisconnect;
        NetworkServer.RegisterHandler<ReadyMessage>(static (_, _) => LogDebug("OnReady"));
        NetworkServer.RegisterHandler<AddPlayerMessage>(static (_, _) => LogDebug("OnAddPlayer"));
        NetworkServer.RegisterHandler<ErrorMessage>(OnError);
        NetworkServer.RegisterHandler<GameNetworkPlayerReadyMsg>(OnReadyForMatch);
        NetworkServer.RegisterHandler<GameNetworkPlayerLoadedMsg>(OnSceneLoaded);
        NetworkServer.RegisterHandler<GameNetworkPlayerLeftMsg>((connection, _) => OnLeft(connection));
        NetworkServer.RegisterHandler<GameInputsMsg>(GameInputController.Receive);
        NetworkServer.RegisterHandler<StatusSystemDebuggerSetupMessage>(OnStatusDebuggerSetup);
    }

    private void UnregisterHandlers()
    {
        NetworkServer.Connected -= OnConnect;
        NetworkServer.Disconnected -= OnDisconnect;
        NetworkServer.UnregisterHandler<ReadyMessage>();
        NetworkServer.UnregisterHandler<AddPlayerMessage>();
        NetworkServer.UnregisterHandler<ErrorMessage>();
        NetworkServer.UnregisterHandler<GameNetworkPlayerReadyMsg>();
        NetworkServer.UnregisterHandler<GameNetworkPlayerLoadedMsg>();
        NetworkServer.UnregisterHandler<GameNetworkPlayerLeftMsg>();
        NetworkServer.UnregisterHandler<GameInputsMsg>();
        NetworkServer.UnregisterHandler<StatusSystemDebuggerSetupMessage>();
    }

    private void OnConnect(NetworkConnection connection)
    {
        _clientsConnected++;
        if (MayStrangersLog())
            LogInfo("OnConnect");

        OnConnectHandler?.Invoke(connection);
    }

    private void OnDisconnect(NetworkConnection connection)
    {
        _clientsConnected--;
        var wasPlayer = _playerByConnection.Remove(connection);
        if (wasPlayer)
            _lastVisited = Now;

        _askedFor.Remove(connection);
        _atTheDoor.Remove(connection);
        _deferred.Remove(connection);
        if (wasPlayer || MayStrangersLog())
            LogInfo("OnDisconnect");

        OnDisconnectHandler?.Invoke(connection);
    }

    /// <summary>Logs an error that a client reports. Only clients of admitted players may do so.</summary>
    private void OnError(NetworkConnection connection, ErrorMessage message)
    {
        if (!_playerByConnection.TryGetValue(connection, out var playerId))
            return;

        if (!_errorsOfPlayers.TryGetValue(playerId, out var quota))
            _errorsOfPlayers.Add(playerId, quota = new LogQuota(PlayersErrorsAMinute));

        if (quota.Allows(Now))
            LogError("OnError {errorCode}: {errorMessage}", (MatchErrorType)message.Type, ServerLog.Quote(message.Text));

        OnErrorHandler?.Invoke(message);
    }

    /// <summary>Applies debug settings for statuses. Only clients of admitted players may send them.</summary>
    private void OnStatusDebuggerSetup(NetworkConnection connection, StatusSystemDebuggerSetupMessage message)
    {
        if (_playerByConnection.ContainsKey(connection))
            message.Apply();
    }

    /// <summary>Whether another line may be logged that clients without a player can cause.</summary>
    private bool MayStrangersLog() => _strangersLines.Allows(Now);

    private void ForwardTeam(string[] playerIds, string teamId) => OnAuthorizedTeam?.Invoke(playerIds, teamId);

    private static void LogInfo(string template, params object?[] arguments) => ServerLog.LogInfo(Prefix + template, arguments);

    private static void LogDebug(string template, params object?[] arguments) => ServerLog.LogDebug(Prefix + template, arguments);

    private static void LogError(string template, params object?[] arguments) => ServerLog.LogError(Prefix + template, arguments);

    private const string Prefix = "<GameNetworkServer> ";

    private sealed class HostedMatch
    {
        public string Id { get; set; } = NewId();

        public static string NewId() => Guid.NewGuid().ToString();
    }
}
