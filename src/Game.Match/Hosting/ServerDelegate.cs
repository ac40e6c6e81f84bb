using Game.Account.Matches;
using Game.Account.Routes;
using Game.Match.Flow;
using Game.Match.Network;
using Game.Match.Simulation;
using Game.Platform.Reporting;
using Protos;

namespace Game.Match.Hosting;

/// <summary>Runs a match server: opens a room, waits for the end of its match, and opens the next one.</summary>
public sealed partial class ServerDelegate(IClusterServerInterface cluster, IRoomManager roomManager, MatchFactory matches) : IMatchRefereeObserver
{
    /// <summary>The failure of a server that cannot listen on its port.</summary>
    public const string PortTaken = "Failed to start GameServer";

    /// <summary>Seconds for the last results to reach the players before the next room opens.</summary>
    private const double SecondsBetweenRooms = 5;

    private const double SecondsBetweenRequests = 1;

    /// <summary>Requests refused for a wrong key between two log entries, about a minute. An operator has to correct the key.</summary>
    private const int RequestsBetweenLogEntries = 60;

    /// <summary>Seconds after which a room is free again if the players announced for it do not connect.</summary>
    private const double SecondsToWaitForPlayers = 30;

    private GameNetworkServer? _server;
    private string _arena = "";
    private bool _isReinitializing;
    private bool _isOccupied;
    private double _lastVisited;

    /// <summary>Raised after a room or its arena was built. The caller can free memory that was only needed for building.</summary>
    public event Action? Loaded;

    /// <summary>Raised when the server can take a match and no player is connected.</summary>
    public event Action? Ready;

    /// <summary>Raised when the first player of a match is about to connect.</summary>
    public event Action? Occupied;

    [Dependency] private partial AssetDatabase Assets { get; }
    [Dependency] private partial GameCore Core { get; }
    [Dependency] private partial ServerDefines Defines { get; }

    /// <summary>Whether a room is open, with or without players.</summary>
    public bool IsOpen { get; private set; }

    /// <summary>Whether a match runs, from its lobby until it has shut down.</summary>
    public bool IsMatchRunning { get; private set; }

    /// <summary>The reason why this server cannot go on; empty while it works.</summary>
    public string Failure { get; private set; } = "";

    public bool HasClients => _server is { ClientsConnected: > 0 };

    /// <summary>Whether no player is here or about to connect.</summary>
    public bool IsFree => !IsMatchRunning && !_isReinitializing && !_isOccupied;

    /// <summary>Whether the program may exit: it was asked to, and no player is affected.</summary>
    public bool IsDone => roomManager.ShouldExit && IsFree;

    /// <inheritdoc cref="GameNetworkServer.Movements"/>
    public int Movements => _server?.Movements ?? 0;

    private static double Now => Runtime.Current.Time.RealNow;

    /// <summary>Waits for a metagame server, fetches the game's configuration from it and opens the first room.</summary>
    public async Task Start()
    {
        try
        {
            var known = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
            cluster.Ready = known.SetResult;
            await known.Task;
            if (!await LoadMetagameConfig())
                return;

            Open();
            WatchRoom().Forget();
        }
        catch (Exception exception)
        {
            GiveUp(exception, "Failed to get Initial Config");
        }
    }

    public void Stop()
    {
        _server?.StopServer();
        if (_arena.Length > 0)
            matches.UnloadMatch(_arena);

        _arena = "";
        roomManager.SetRoomStatus(RoomStatus.Terminated);
    }

    /// <summary>Describes the running match and its players.</summary>
    public DataRoom DescribeRoom()
    {
        var (room, referee) = (new DataRoom(), GameCore.MatchReferee);
        if (!referee.Exists())
            return room;

        room.HasStarted = referee.State.HasStarted();
        room.Players.Add(_server!.DescribePlayers().Where(player => !referee.Notices.IsSettled(player.Id) || referee.CanSeeResult(player.Id)));
        if (room.Players.Count > 0)
            (room.GameMode, room.GameModeSlotsGroup) = (Core.CurrentRuleset.RulesetName, Core.CurrentRuleset.GameModeSlotsGroup ?? "");

        return room;
    }

    /// <inheritdoc cref="GameNetworkServer.Dismiss"/>
    public void Dismiss(string playerId) => _server?.Dismiss(playerId);

    public void OnMatchStateChange(MatchState oldState, MatchState newState, bool isServer)
    {
        if (newState == MatchState.Lobby)
            IsMatchRunning = true;
    }

    public void OnServerShutdown()
    {
        IsMatchRunning = false;
        Reinitialize(_server!.IsDeserted ? 0 : SecondsBetweenRooms).Forget();
    }

    /// <summary>Frees the room when the players announced for it do not connect.</summary>
    private async Task WatchRoom()
    {
        while (!IsDone)
        {
            if (HasClients || IsMatchRunning || _isReinitializing || _arena.Length == 0)
                _lastVisited = Now;
            else if (Now - _lastVisited > SecondsToWaitForPlayers)
                Reinitialize(delay: 0).Forget();

            await GameTask.Delay(1, Clock.Unscaled);
        }
    }

    /// <summary>Retries without limit: a metagame server that does not answer may restart or be replaced.</summary>
    /// <returns>False when this server was asked to exit before that.</returns>
    private async Task<bool> LoadMetagameConfig()
    {
        for (var failures = 0; !roomManager.ShouldExit; failures++)
        {
            try
            {
                matches.Configure(await IRoomRemote.Over(cluster).GetGameConfig());
                return true;
            }
            catch (RequestException exception)
            {
                if (exception.Code == QuenzaCodes.Unauthorized && failures % RequestsBetweenLogEntries == 0)
                    ServerLog.LogError("This server cannot host matches: {reason}", exception.Message);
                else if (failures == 0)
                    ServerLog.LogWarning("No metagame server tells the game's configuration: {reason}", exception.Message);

                await GameTask.Delay(SecondsBetweenRequests, Clock.Unscaled);
            }
        }

        return false;
    }

    private void Open()
    {
        var room = new QuenzaRoomRemote();
        _server = new GameNetworkServer(cluster, room);
        roomManager.UpdateRoomInfo(GameNetworkServer.CurrentMatchId);
        if (!_server.StartServer(Defines.ServerPort, isLocal: false))
        {
            Fail(PortTaken);
            ServerLog.LogError("Server: Unable to initialize server! Shutting down!");
            return;
        }

        var referee = matches.CreateServerMatch(_server);
        Core.RefereeHolder.AddObserver(this);
        room.OnReceiveRoomGameMode += (gameMode, group) => Load(referee, gameMode, group).Forget();
        IsOpen = true;
        roomManager.SetRoomStatus(RoomStatus.Ready);
        Ready?.Invoke();
        Loaded?.Invoke();
    }

    private async Task Load(MatchReferee referee, string gameMode, string group)
    {
        ServerLog.LogInfo("[GameMode] {gameMode}:{group}", gameMode, group);
        _isOccupied = true;
        roomManager.SetRoomStatus(RoomStatus.Occupied);
        Occupied?.Invoke();
        try
        {
            _arena = await matches.LoadServerMatch(referee, gameMode, group);
            Loaded?.Invoke();
        }
        catch (Exception exception)
        {
            // Players wait for this arena. If the server exits, they can look for another one at once.
            GiveUp(exception, "Failed to load the arena");
        }
    }

    private async Task Reinitialize(double delay)
    {
        _isReinitializing = true;
        try
        {
            GameCore.ReinitializeCount++;
            ServerLog.LogInfo("Reinitialization count: {count}/{limit}", GameCore.ReinitializeCount, Defines.ReinitializeLimit);
            if (GameCore.ReinitializeCount >= Defines.ReinitializeLimit)
                roomManager.ScheduleTermination("Reached Reinitialize Count Limit");

            await GameTask.Delay(delay, Clock.Unscaled);
            IsOpen = false;
            _server!.StopServer();
            if (_arena.Length > 0)
                matches.UnloadMatch(_arena);

            _arena = "";
            _isOccupied = false;
            if (roomManager.ShouldExit)
                return;

            // The next match may need another arena, or start much later.
            Assets.ClearCache();
            GameNetworkServer.RenewMatchId();
            if (await LoadMetagameConfig())
                Open();
        }
        catch (Exception exception)
        {
            GiveUp(exception, "Failed to update game config");
        }
        finally
        {
            _isReinitializing = false;
        }
    }

    private void GiveUp(Exception exception, string reason)
    {
        ObservabilityToolsWrapper.RecordException(exception);
        ServerLog.LogException(exception, "{reason}", reason);
        Fail(reason);
    }

    private void Fail(string reason)
    {
        (Failure, _isOccupied) = (reason, false);
        roomManager.ScheduleTermination(reason);
    }
}
