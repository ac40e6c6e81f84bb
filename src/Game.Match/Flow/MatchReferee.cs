using Engine.Network;
using Game.Match.Drops;
using Game.Match.Hosting;
using Game.Match.Input;
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Teams;

namespace Game.Match.Flow;

/// <summary>Leads a match from its lobby to its end; clients follow it.</summary>
[Spawned]
public partial class MatchReferee : GameNetworkBehaviour, IGameFixedUpdateObserver
{
    [Dependency] private static partial GameCore Core { get; }
    [Dependency] private partial ServerDefines ServerDefines { get; }

    [Sync] private readonly TeamManager _teamManager = new();
    private readonly HashSet<IMatchRefereeObserver> _matchRefereeObservers = [];
    private GameNetworkServer _networkServer = null!;
    private MatchSpawnerServer? _spawnerServer;
    private List<DroppableController> _initialDroppables = [];
    private int _tickFirstPlayerConnect;

    /// <summary>How far the match is.</summary>
    public virtual MatchState State => SyncedState;

    /// <summary>When the match starts, and by which clock.</summary>
    [Sync] public partial MatchStartTimeStruct StartTime { get; private set; }

    public TeamManager TeamManager => _teamManager;

    /// <summary>On the server, who takes part.</summary>
    public PlayersCollection PlayersCollection { get; private set; } = null!;

    [Sync] private partial MatchState SyncedState { get; set; }

    public int TicksToStartMatch => StartTime.StartMatchTick - Tick;

    private static bool IsDedicatedServer => !GameCore.IsClient;

    public void AddObserver(IMatchRefereeObserver observer) => _matchRefereeObservers.Add(observer);

    public void RemoveObserver(IMatchRefereeObserver observer) => _matchRefereeObservers.Remove(observer);

    /// <summary>On the server, gives the referee what spawns players, once the arena is there.</summary>
    public void SetupServer(MatchSpawnerServer spawner)
    {
        _spawnerServer = spawner;
        _initialDroppables = spawner.SpawnDroppables();
        SendSceneToConnectedPlayers();
    }

    /// <summary>On the server, lets the kind of match bring a killed player back.</summary>
    public void RequestRespawn(PlayerController player)
    {
        var behaviour = Core.CurrentRuleset.MatchBehaviour;
        if (behaviour.Exists())
            behaviour.RequestRespawn(player);
    }

    public virtual void FixedUpdateLoop()
    {
        if (IsServer && State == MatchState.Lobby && TicksToStartMatch <= 0)
            StartMatch();
    }

    protected override void AwakeCallback() => PlayersCollection = new PlayersCollection(TeamManager);

    protected override void StartServerCallback()
    {
        GameCore.MatchReferee = this;
        _networkServer = Core.Server!;
        _networkServer.PlayerReadyHandler += OnPlayerReady;
        _networkServer.PlayerLoadedHandler += OnPlayerSceneLoaded;
        _networkServer.OnDisconnectHandler += OnPlayerDisconnect;
    }

    protected override void StartClientCallback()
    {
        GameCore.MatchReferee = this;
        if (!IsServer && StartTime.StartTime > 0)
            FollowClock(StartTime);
    }

    protected override void OnDestroy()
    {
        if (_networkServer is { } server)
        {
            server.PlayerReadyHandler -= OnPlayerReady;
            server.PlayerLoadedHandler -= OnPlayerSceneLoaded;
            server.OnDisconnectHandler -= OnPlayerDisconnect;
        }

        base.OnDestroy();
    }

    /// <summary>Opens the lobby, which lasts as long as the metagame server expects.</summary>
    private void OnFirstPlayerConnects(int estimatedSeconds)
    {
        var loop = Core.GameLoop;
        loop.StartLoop();
        _tickFirstPlayerConnect = Tick;
        var startTick = Tick + estimatedSeconds * GameConstants.TicksPerSecond;
        StartTime = new MatchStartTimeStruct(startTick, loop.StartTime, ServerDefines.RoomRegion, startTick);
        ChangeState(MatchState.Lobby);
        if (IsDedicatedServer)
            _networkServer.SendCreateMatch();
    }

    private void StartMatch()
    {
        Core.GameInputProcessor.Clear();
        StartTime = StartTime with { StartMatchTick = Tick };
        ChangeState(MatchState.Running);
        EnableDroppables();
        NotifyMatchStarted(isServer: true);
        foreach (var player in PlayersCollection.RealPlayersPool.Players)
            SendInitialData(player);

        if (IsDedicatedServer)
            ReportStart();
    }

    private void EnableDroppables()
    {
        foreach (var droppable in _initialDroppables)
        {
            if (droppable.Exists())
                droppable.EnableCollider(true);
        }

        _initialDroppables.Clear();
    }

    private void ReportStart()
    {
        var scores = PlayersCollection.RealPlayersPool.Players.Select(static player => (uint)Math.Max(0, ProfileOf(player).CharScore)).ToArray();
        var lobbySeconds = (Tick - _tickFirstPlayerConnect) / GameConstants.TicksPerSecond;
        var ruleset = Core.CurrentRuleset.RulesetName;
        _networkServer.SendStartMatch((int)scores.FirstOrDefault(), lobbySeconds, ruleset, isBeginnersMatch: false, scores);
    }

    private void ChangeState(MatchState state)
    {
        var before = State;
        SyncedState = state;
        NotifyChangeState(before, state, isServer: true);
    }

    private static void FollowClock(MatchStartTimeStruct startTime) =>
        Core.GameLoop.RefreshClientTick(startTime.StartTime);

    private void OnStartTimeChanging(MatchStartTimeStruct startTime)
    {
        if (!IsServer)
            FollowClock(startTime);
    }

    private void OnSyncedStateChanging(MatchState state)
    {
        var before = State;
        if (state == before)
            return;

        NotifyChangeState(before, state, isServer: false);
        if (state == MatchState.Running)
            NotifyMatchStarted(isServer: false);
    }
}
