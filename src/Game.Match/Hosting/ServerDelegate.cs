using Game.Account.Matches;
using Game.Account.Routes;
using Game.Match.Flow;
using Game.Match.Network;
using Game.Match.Simulation;
using Game.Platform.Reporting;
using Protos;

namespace Game.Match.Hosting;

/// <summary>Keeps a match server going: opens a room, sees its match to the end, and opens the next.</summary>
public sealed partial class ServerDelegate(IClusterServerInterface cluster, IRoomManager roomManager, MatchFactory matches) : IMatchRefereeObserver
{
    /// <summary>Why a server gives up that cannot listen.</summary>
    public const string PortTaken = "Failed to start GameServer";

    /// <summary>Lets the last results reach the players.</summary>
    private const double SecondsBetweenRooms = 5;

    private const double SecondsBetweenQuestions = 1;

    /// <summary>Whoever has another key is of no use until somebody mends that, and says so each minute.</summary>
    private const int QuestionsBetweenComplaints = 60;

    /// <summary>Whoever was announced but never came does not hold the room for longer.</summary>
    private const double SecondsToWaitForPlayers = 30;

    private GameNetworkServer? _server;
    private string _arena = "";
    private bool _isReinitializing;
    private bool _isOccupied;
    private double _lastVisited;

    /// <summary>A room or its arena has been built, which leaves much behind that a match does not need.</summary>
    public event Action? Loaded;

    /// <summary>A match has a place here that nobody has come to.</summary>
    public event Action? Ready;

    /// <summary>The first player of a match is on his way.</summary>
    public event Action? Occupied;

    [Dependency] private partial AssetDatabase Assets { get; }
    [Dependency] private partial GameCore Core { get; }
    [Dependency] private partial ServerDefines Defines { get; }

    /// <summary>There is a room, whoever may be in it.</summary>
    public bool IsOpen { get; private set; }

    /// <summary>From the lobby until the match has shut down.</summary>
    public bool IsMatchRunning { get; private set; }

    /// <summary>Why this server cannot go on; empty as long as nothing went wrong.</summary>
    public string Failure { get; private set; } = "";

    public bool HasClients => _server is { ClientsConnected: > 0 };

    /// <summary>Nobody plays here, or is about to.</summary>
    public bool IsFree => !IsMatchRunning && !_isReinitializing && !_isOccupied;

    /// <summary>The program may end: it was asked to, and nobody would miss it.</summary>
    public bool IsDone => roomManager.ShouldExit && IsFree;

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

    /// <summary>Tells what is played here, and by whom.</summary>
    public DataRoom DescribeRoom()
    {
        var (room, referee) = (new DataRoom(), GameCore.MatchReferee);
        if (!referee.Exists())
            return room;

        room.HasStarted = referee.State.HasStarted();
        room.Players.Add(_server!.DescribePlayers().Where(player => !referee.Notices.IsSettled(player.Id)));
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

    /// <summary>Frees the room when those it is for do not come.</summary>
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

    /// <summary>Takes as long as it must: a metagame server that does not answer comes back, or another one comes.</summary>
    /// <returns>False when this server was told to end before that.</returns>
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
                if (exception.Code == QuenzaCodes.Unauthorized && failures % QuestionsBetweenComplaints == 0)
                    ServerLog.LogError("This server cannot host matches: {reason}", exception.Message);
                else if (failures == 0)
                    ServerLog.LogWarning("No metagame server tells the game's configuration: {reason}", exception.Message);

                await GameTask.Delay(SecondsBetweenQuestions, Clock.Unscaled);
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
            // Players wait for this arena: they can look for another server at once when this one ends.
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

            // The next match may need another arena, or come much later.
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
