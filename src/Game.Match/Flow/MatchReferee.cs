using Engine.Network;
using Game.Account.Matches;
using Game.Account.Modes;
using Game.Match.Animals;
using Game.Match.Bots;
using Game.Match.Drops;
using Game.Match.Guards;
using Game.Match.Health;
using Game.Match.Hosting;
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Rulesets;
using Game.Match.Simulation;
using Game.Match.Teams;
using Protos;

namespace Game.Match.Flow;

/// <summary>Runs a match on the server from its lobby to its end; clients follow it.</summary>
/// <remarks>The <see cref="GameMatchBehaviour"/> of the ruleset decides what happens to players, <see cref="PlayerEntry"/> admits them.</remarks>
[Spawned]
public partial class MatchReferee : GameNetworkBehaviour, IGameFixedUpdateObserver
{
    private const int StartMatchDelayWhenRoomIsFull = 40;
    private const int MatchStateEndDuration = 120;
    private const int MostBeginners = 12;
    private const int LastTicksOfLobby = 2;
    private const int TicksToStartAtOnce = 5;
    private const int MostWhoSeeEachOther = 5;

    /// <summary>A lobby inside the player's program only waits until the player has chosen a place to land, as nobody else can join.</summary>
    private const int SecondsToLandAlone = 10;

    [Dependency] private static partial GameCore Core { get; }
    [Dependency] private partial ServerDefines ServerDefines { get; }

    [Sync] private readonly TeamManager _teamManager = new();
    private readonly HashSet<IMatchRefereeObserver> _matchRefereeObservers = [];
    private GameNetworkServer _networkServer = null!;
    private PlayerEntry _entry = null!;
    private BotReplacerManager? _botReplacer;
    private readonly List<DroppableController> _initialDroppables = [];
    private Action? _onStartMatchTick;
    private bool _isStartMatchTickSet;
    private bool _isStarting;
    private bool _areLastPlayersShown;
    private int _initialPlayerCharScore;
    private int _initialEstimatedSeconds;
    private int _tickFirstPlayerConnect;
    private int _lastTickPollingPlayers;
    private int _lobbyTicksDuration;
    private int _ticksForNextState;

    [Dependency] private partial MetagameGameModeConfig GameModes { get; }
    [Dependency] private partial MetagameBattleConfig Battle { get; }
    [Dependency] private partial NetworkServer ObserverServer { get; }

    /// <summary>The phase of the match.</summary>
    public virtual MatchState State => SyncedState;

    /// <summary>The tick at which the match starts, and the time on the server's clock.</summary>
    [Sync] public partial MatchStartTimeStruct StartTime { get; private set; }

    [Sync] private partial MatchState SyncedState { get; set; }

    public TeamManager TeamManager => _teamManager;

    /// <summary>On the server, the register of players, bots and guards.</summary>
    public PlayersCollection PlayersCollection { get; private set; } = null!;

    /// <summary>On the server, makes the objects of the match; null before the arena is loaded.</summary>
    public MatchSpawnerServer? SpawnerServer { get; private set; }

    /// <summary>On the server, fills the lobby.</summary>
    public MatchMaker MatchMaker { get; private set; } = null!;

    public GuardsManager GuardManager { get; private set; } = null!;

    /// <summary>On the server, rates the players of the running match.</summary>
    public MatchStandings Standings { get; private set; } = null!;

    /// <summary>On the server, notifies players of deaths and results.</summary>
    public MatchNotices Notices { get; private set; } = null!;

    /// <summary>The rules for deaths and the end of this kind of match; null before the arena is loaded.</summary>
    public IMatchBehaviour MatchBehaviour { get; private set; } = null!;

    /// <summary>The game mode as the server configures it.</summary>
    public DataGameMode Mode { get; private set; } = new();

    public GameModeType GameMode => Core.CurrentRuleset.GameModeType;

    public MatchType MatchType => Core.RefereeHolder.MatchType;

    public RulesCollection? RulesCollection => Core.CurrentRuleset.RulesCollection;

    /// <summary>Whether all players are beginners. Then the room is smaller, and its bots play only animals that beginners may have.</summary>
    public bool IsMatchForBeginners { get; set; }

    /// <summary>On the server, the cheats for testers.</summary>
    public MatchCheats Cheats => field ??= new MatchCheats(this);

    /// <summary>The number of people with whom the lobby ends early.</summary>
    public int MaxPlayers => IsMatchForBeginners ? Math.Min(MostBeginners, Mode.GetMaxPlayers()) : Mode.GetMaxPlayers();

    /// <summary>On the server, the number of people who find a place. It is known before the arena is loaded.</summary>
    public int Places => (SpawnerServer == null ? FindMode(Core.CurrentRuleset) : Mode).GetMaxPlayers();

    public int TicksToStartMatch => StartTime.StartMatchTick - Tick;

    public int EstimatedTicksToStartMatch => StartTime.EstimatedStartMatchTick - Tick;

    public int TicksSinceMatchStarted => Tick - StartTime.StartMatchTick;

    /// <summary>The time on the match's clock, in seconds.</summary>
    public int SecondsSinceMatchStarted => Math.Max(0, TicksSinceMatchStarted / GameConstants.TicksPerSecond);

    /// <summary>Raised on the server for each death with the victim and the killer, after the match behaviour has handled it.</summary>
    public event Action<PlayerController, PlayerController?>? ServerOnDie;

    /// <summary>Raised once on the server when the match is over and reported.</summary>
    public event Action? OnEndMatch;

    private static bool IsDedicatedServer => !GameCore.IsClient;

    /// <summary>The people in the match who have not left it for good. They may have lost the connection.</summary>
    private IEnumerable<SceneObject> RemainingPeople =>
        PlayersCollection.RealPlayersPool.Players.Where(player => !_networkServer.HasLeft(player.GetComponent<PlayerController>()!.Profile!.PlayerId));

    /// <summary>Length of the lobby in seconds: 0 for matches that count for nothing.</summary>
    private int GetLobbySeconds(int initialScore) =>
        MatchType.IsLocalMatch() ? 0 : IsDedicatedServer ? Battle.GetMatchmakingTimeout(initialScore) : SecondsToLandAlone;

    /// <summary>On the server, sets the spawner once the arena is loaded.</summary>
    public void SetupServer(MatchSpawnerServer spawner)
    {
        SpawnerServer = spawner;
        ApplyRuleset();
        _entry.SendSceneToConnectedPlayers();
    }

    /// <summary>Runs an action as soon as the start of the match is known. Later changes of the start do not run it again.</summary>
    public void StartMatchTickHandler(Action action)
    {
        if (_isStartMatchTickSet)
            action();
        else
            _onStartMatchTick += action;
    }

    /// <summary>On the server, whether a player may look on after the own defeat or victory, and come back for that after a lost connection.</summary>
    public bool CanSeeResult(string playerId) => ServerDefines.ReconnectAsSpectator && PlayersCollection.IsPlayerConnected(playerId);

    /// <summary>On the server, asks the match behaviour to bring a killed player back.</summary>
    public void RequestRespawn(PlayerController player) => MatchBehaviour.RequestRespawn(player);

    /// <summary>On the server, ends the match if it is decided.</summary>
    public void ValidateFinishMatch() => MatchBehaviour.ValidateFinishMatch();

    public virtual void FixedUpdateLoop()
    {
        if (!IsServer)
            return;

        try
        {
            UpdateGameState();
            if (SpawnerServer != null)
                MatchBehaviour.UpdateLoop();

            Notices.Reports.Update();
            PollPlayers();
            GuardManager?.UpdateLoop();
        }
        catch (Exception exception)
        {
            Count("gameplay.referees.update_exception");
            ServerLog.LogException(exception, "[FixedUpdateLoop] Exception in MatchReferee.FixedUpdateLoop() :: MatchID {matchID}", GameNetworkServer.CurrentMatchId);
            throw;
        }
    }

    /// <summary>Opens the lobby.</summary>
    public void OnFirstPlayerConnects(int initialScore, int estimatedSeconds)
    {
        Core.GameLoop.StartLoop();
        _initialPlayerCharScore = initialScore;
        _initialEstimatedSeconds = estimatedSeconds;
        _tickFirstPlayerConnect = Tick;
        _lobbyTicksDuration = GetLobbySeconds(initialScore) * GameConstants.TicksPerSecond;
        var ruleset = Core.CurrentRuleset;
        if (ruleset.BotsConfigObject.Exists())
            _botReplacer = new BotReplacerManager(this, ruleset.BotsConfigObject);

        SetStartMatchTick(Tick + _lobbyTicksDuration, Tick + estimatedSeconds * GameConstants.TicksPerSecond);
        ChangeState(MatchState.Lobby);
        if (IsDedicatedServer)
            _networkServer.SendCreateMatch();
    }

    /// <summary>Lowers the expected start for waiting players as the room fills.</summary>
    public void LowerExpectedStart()
    {
        var missing = (MaxPlayers - PlayersCollection.RealPlayersPool.Players.Count) / (float)MaxPlayers;
        var expected = Tick + ToTicks((int)(_initialEstimatedSeconds * 1000 * missing));
        StartTime = StartTime with { EstimatedStartMatchTick = Math.Min(StartTime.StartMatchTick, expected) };
    }

    /// <summary>Starts the match ahead of time when the room is full.</summary>
    public void CheckCanStartMatch()
    {
        if (State != MatchState.Lobby || TicksToStartMatch <= LastTicksOfLobby || RemainingPeople.ToArray() is not { } players || players.Length < MaxPlayers)
            return;

        var wait = players.All(static player => player.GetComponent<NetworkIdentity>() is { Connection: not null }) ? 0 : StartMatchDelayWhenRoomIsFull;
        if (wait < TicksToStartMatch)
            SetStartMatchTick(Tick + wait, Tick + wait);
    }

    /// <summary>On the server, leaves the lobby almost at once.</summary>
    internal void StartImmediately()
    {
        if (State == MatchState.Lobby && TicksToStartMatch > TicksToStartAtOnce)
            SetStartMatchTick(Tick + TicksToStartAtOnce, Tick + TicksToStartAtOnce);
    }

    /// <summary>On the server, starts the match in two seconds, unless it starts earlier.</summary>
    internal void StartSoon() => SetStartMatchTick(Math.Min(StartTime.StartMatchTick, Tick + StartMatchDelayWhenRoomIsFull), StartTime.EstimatedStartMatchTick);

    /// <summary>On the server, ends the running match; only the first call counts.</summary>
    public void FinishMatch(IReadOnlyList<PlayerController> winners, IReadOnlyList<PlayerController> losers, uint mvpNetId, bool isDraw = false)
    {
        if (!ServerOnly() || State != MatchState.Running)
            return;

        Notices.Reports.Release();
        _ticksForNextState = MatchStateEndDuration;
        ChangeState(MatchState.Finish);
        _networkServer.SendToAll(new GameMatchFinishedMsg());
        Notices.NotifyPlayersMatchFinished(winners, losers, mvpNetId, isDraw);
        if (IsDedicatedServer)
            _networkServer.SendUpdateMatchData(Notices.PlayerMatchData);
    }

    /// <summary>On the server, ends the match because all players have left. Players who still lived have given up.</summary>
    /// <returns>A task that ends when the metagame server has received all results, or could not be reached.</returns>
    public Task Abandon()
    {
        if (State == MatchState.Running)
            FinishDeserted();

        return Notices.Reports.Finish();
    }

    /// <summary>On the server, ends a player's very first match at once. All players win.</summary>
    public void ForceEndGameByOnboarding()
    {
        if (!ServerOnly() || State != MatchState.Running)
            return;

        var players = PlayersCollection.AllInGamePlayers;
        foreach (var player in players)
            GameMatchBehaviour.SetResult(player, PlayerGameResultType.Winner);

        Notices.NotifyOnboardingEnded();
        PlayerController[] winners = [.. players.Select(static player => player.GetComponent<PlayerController>()!)];
        FinishMatch(winners, [], winners is [var first, ..] ? first.NetId : 0);
    }

    /// <summary>On the server of a local match, replaces a player's character, also with other items.</summary>
    public void ChangeCharacter(PlayerController player, CharacterEnum character, string[] itemKeys, int[] itemLevels) =>
        _entry.ChangeCharacter(player, character, itemKeys, itemLevels);

    /// <summary>On the server, adds a player, bot or guard to the match.</summary>
    public void AddPlayer(SceneObject player, bool isBot, NetworkConnection? connection)
    {
        PlayersCollection.AddPlayerInGame(player, isBot, connection);
        TeamSight.Share(player, TeamManager.GetTeamObjects(player.GetComponent<PlayerController>()!.NetId, strongOnly: false));
        if (player.GetComponent<HealthController>() is { } health)
        {
            health.OnDied += Died;
            health.OnGround += Notices.OnGround;
            health.OnRevive += Notices.OnRevive;
        }

        Notices.FollowInventory(player);
    }

    /// <summary>On the server, sends the new number of fighters to everybody in a running match after some have joined.</summary>
    internal void TellPlayersOfNewcomers()
    {
        if (State == MatchState.Running)
            _entry.SendNumbers();
    }

    /// <summary>On the server, removes a player; false when the player was not in the match.</summary>
    public bool RemovePlayer(SceneObject player)
    {
        if (player.GetComponent<HealthController>() is { } health)
        {
            health.OnDied -= Died;
            health.OnGround -= Notices.OnGround;
            health.OnRevive -= Notices.OnRevive;
        }

        Notices.LeaveInventory(player);
        return PlayersCollection.RemovePlayer(player);
    }

    /// <summary>On the server, sends the changed state of rules to all clients.</summary>
    public void SendRulesSync(Rules rules) => RpcRuleSync(rules.GetType().Name, rules.GetDataSync() ?? []);

    /// <summary>On the server, sends the state of all rules to a player who joins or returns.</summary>
    public void SyncRules(NetworkConnection connection)
    {
        foreach (var rules in RulesCollection!.RulesList.Distinct())
        {
            if (rules.GetDataSync() is { } data)
                TargetRuleSync(connection, rules.GetType().Name, data);
        }
    }

    /// <summary>On the server, lets the last players see each other at any distance, once only five are left.</summary>
    public void ShowLastPlayers()
    {
        if (_areLastPlayersShown || PlayersCollection.AllInGamePlayers.Count + PlayersCollection.GuardsInGame.Count > MostWhoSeeEachOther)
            return;

        _areLastPlayersShown = true;
        foreach (var shown in PlayersCollection.AllInGamePlayers)
        {
            foreach (var observer in PlayersCollection.RealPlayersPool.Players.Where(observer => observer != shown))
                TeamSight.Show(shown, observer);

            ObserverServer.RebuildObservers(shown.GetComponent<NetworkIdentity>()!);
        }
    }

    /// <summary>On the server, the guards that belong to no player's team.</summary>
    public List<SceneObject> GetGuardsWithoutTeam() =>
        [.. PlayersCollection.GuardsInGame.Where(guard => guard.Exists() && !TeamManager.HasTeam(guard.GetComponent<PlayerController>()!.NetId))];

    /// <summary>Lets a dead player watch the match as a spectator.</summary>
    public void ReplacePlayerBySpectator(SceneObject player, SceneObject? attacker)
    {
        if (player.GetComponent<PlayerController>() is not { IsBot: false, Profile: { } profile } controller || PlayersCollection.IsSpectator(profile.PlayerId))
            return;

        Core.GameInputProcessor.ClearSystems(controller.NetId);
        var spectator = SpawnerServer!.SpawnPlayerSpectator(player.Transform.Position);
        PlayersCollection.ReplacePlayerBySpectator(spectator.SceneObject, player);
        TeamSight.Share(spectator.SceneObject, TeamManager.GetTeamObjects(profile.TeamId, strongOnly: false));
        spectator.SetTeamId(profile.TeamId);
        if (profile.AbTest != 0)
            spectator.SetAttackTarget(attacker);
        else
            spectator.WaitAndSetAttackTarget(attacker);
    }

    /// <summary>Counts an event of this match in the server's metrics.</summary>
    public void Count(string metric, params ReadOnlySpan<(string Name, string Value)> tags)
    {
        var all = new Dictionary<string, string> { ["game_mode"] = GameMode.GameModeString(), ["async"] = bool.TrueString };
        foreach (var (name, value) in tags)
            all[name] = value;

        MetricsReporters.ReportCount(metric, all, 1);
    }

    /// <summary>Starts the match at the end of the lobby.</summary>
    protected virtual void StartMatch()
    {
        Count("gameplay.referees.start_match");
        Core.GameInputProcessor.Clear();
        SetStartMatchTick(Tick, Tick);
        var players = PlayersCollection.RealPlayersPool.Players;
        foreach (var player in players)
        {
            if (MatchType.IsOnboardingMatch() && player.GetComponent<HealthController>() is { } health)
                health.CantDie = true;
        }

        EnableDroppables();
        foreach (var bot in MatchMaker.MatchMakingPlayers.Where(static player => player.Exists() && player.GetComponent<PlayerController>() is { IsBot: true }).ToArray())
            AddPlayer(bot, isBot: true, connection: null);

        // Set before the start is announced: on a host, the local player hears of the start before any remote call arrives.
        ClientBotCount = (byte)Math.Min(PlayersCollection.BotsInGame.Count, byte.MaxValue);
        RpcSyncNumBots(ClientBotCount);
        foreach (var player in RemainingPeople.ToArray())
            _entry.SendInitialData(player, SendInitialDataSource.StartMatch);

        if (IsDedicatedServer)
            ReportStart();

        MatchBehaviour.MatchStarted();
        GuardManager.MatchStarted();
    }

    protected override void AwakeCallback() => PlayersCollection = new PlayersCollection(TeamManager);

    protected override void StartServerCallback()
    {
        GameCore.MatchReferee = this;
        _networkServer = Core.Server!;
        Standings = new MatchStandings(this, GameModes);
        Notices = new MatchNotices(this, _networkServer);
        _entry = new PlayerEntry(this, _networkServer);
    }

    protected override void StartClientCallback()
    {
        GameCore.MatchReferee = this;
        if (!IsServer)
            FollowServer();
    }

    protected override void OnDestroy()
    {
        _entry?.Dispose();
        if (GameCore.Enabled)
            RulesCollection?.Clear();

        base.OnDestroy();
    }

    private void ApplyRuleset()
    {
        var ruleset = Core.CurrentRuleset;
        Mode = FindMode(ruleset);
        TeamManager.SetTeamSize((int)Mode.TeamSize);
        GuardManager = new GuardsManager(this);
        MatchMaker = new MatchMaker(this, _networkServer) { MaxTeams = (int)Mode.TotalTeams };
        ruleset.Initialize();
        GuardManager.TotalGuards = RulesCollection!.GetRulesComponent<TeamRules>().Exists() ? 0 : (int)Mode.NumberOfGuards;
        if (ruleset is { EnableRedZone: true, RedZoneData: { } zone })
            StartMatchTickHandler(() => SpawnerServer!.SpawnRedZone(StartTime.StartMatchTick, zone));

        var behaviour = ruleset.MatchBehaviour.Exists() ? ruleset.MatchBehaviour : new DefaultMatchBehaviour();
        behaviour.SetMatchReferee(this);
        MatchBehaviour = behaviour;
        SpawnDroppables().Forget();
    }

    private async Task SpawnDroppables()
    {
        await SpawnerServer!.SpawnDroppables(this, _initialDroppables);
        if (this.Exists() && State == MatchState.Running)
            EnableDroppables();
    }

    /// <summary>Finds the sizes of a game mode. Local modes have theirs in the ruleset, as no server configures them.</summary>
    private DataGameMode FindMode(RulesetData ruleset)
    {
        if (!ruleset.GameModeType.IsLocalGameMode())
        {
            return GameModes.GetGameMode(ruleset.GameModeType, ruleset.GameModeSlotsGroup)
                ?? throw new InvalidOperationException($"missing gameMode. _gameModeType={ruleset.GameModeType}, _gameModeSlotsGroup={ruleset.GameModeSlotsGroup}");
        }

        var size = ruleset.LocalConfigData;
        var key = ruleset.GameModeType.GameModeString();
        return size.Exists()
            ? new DataGameMode { Key = key, RewardTag = key, TeamSize = (uint)size.PlayersPerTeam, TotalTeams = (uint)size.NumTeams, NumberOfGuards = (uint)size.NumGuards }
            : new DataGameMode { Key = key, RewardTag = key, TeamSize = 1, TotalTeams = 1 };
    }

    private void UpdateGameState()
    {
        switch (State)
        {
            case MatchState.Lobby:
                MatchMaker.LobbyUpdate(TicksToStartMatch, _lobbyTicksDuration);
                if (TicksToStartMatch <= 0)
                    LeaveLobby();

                break;
            case MatchState.Running when _networkServer.IsDeserted && !CanSomebodyReturn():
                FinishDeserted();
                break;
            case MatchState.Running:
                _botReplacer?.Step(Tick);
                break;
            case MatchState.Finish when !Notices.Reports.HasPending && (--_ticksForNextState < 1 || _networkServer.IsDeserted):
                Shutdown();
                break;
        }
    }

    /// <summary>Whether a player may still reconnect. A bot plays for them meanwhile.</summary>
    private bool CanSomebodyReturn() => RemainingPeople.Any();

    /// <summary>
    /// Ends a match that all players have left, so that bots do not keep others waiting for the next one. Players who
    /// still lived have given up.
    /// </summary>
    private void FinishDeserted()
    {
        foreach (var player in PlayersCollection.RealPlayersPool.Players.ToArray())
            Notices.NotifyPlayerMatchEnded(player, attacker: null, PlayerGameResultType.Loser, hasGivenUp: true);

        FinishMatch([], [], mvpNetId: 0);
    }

    /// <summary>Starts the match. A start that fails is not repeated: every player would be spawned twice.</summary>
    private void LeaveLobby()
    {
        try
        {
            if (!_isStarting)
            {
                _isStarting = true;
                StartMatch();
            }
        }
        finally
        {
            ChangeState(MatchState.Running);
            NotifyMatchStarted(isServer: true);
        }
    }

    private void Shutdown()
    {
        ChangeState(MatchState.Shutdown);

        // The server has to learn that it can open the next room, whatever fails in a handler.
        Guard.Run(() => OnEndMatch?.Invoke());
        NotifyServerShutdown();
    }

    private void Died(SceneObject dead, SceneObject? killer, ChangeHealthOrigin origin)
    {
        Guard.Run(static death => death.MatchBehaviour.Died(death.dead, death.killer, death.origin), (MatchBehaviour, dead, killer, origin));
        var (victim, attacker) = (dead.GetComponent<PlayerController>()!, killer.Exists() ? killer.GetComponent<PlayerController>() : null);
        Guard.Run(static death => death.ServerOnDie?.Invoke(death.victim, death.attacker), (ServerOnDie, victim, attacker));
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

    /// <summary>Asks the server which players are still connecting, once a large room has waited for a while.</summary>
    private void PollPlayers()
    {
        if (State != MatchState.Lobby
            || PlayersCollection.RealPlayersPool.Players.Count <= 10
            || Tick <= _tickFirstPlayerConnect + _initialEstimatedSeconds * GameConstants.TicksPerSecond / 2
            || _lastTickPollingPlayers + 60 >= Tick)
            return;

        _lastTickPollingPlayers = Tick;
        _networkServer.GetConnectedPlayers().Forget();
    }

    private void ReportStart()
    {
        var scores = PlayersCollection.RealPlayersPool.Players.Select(static player => (uint)Math.Max(0, player.GetComponent<PlayerController>()!.Profile!.CharScore)).ToArray();
        var lobbySeconds = (Tick - _tickFirstPlayerConnect) / GameConstants.TicksPerSecond;
        _networkServer.SendStartMatch(_initialPlayerCharScore, lobbySeconds, Core.CurrentRuleset.RulesetName, IsMatchForBeginners, scores);
    }

    private void SetStartMatchTick(int tick, int expectedTick)
    {
        StartTime = new MatchStartTimeStruct(tick, Core.GameLoop.StartTime, ServerDefines.RoomRegion, expectedTick);
        RunStartMatchTickHandlers();
    }

    private void RunStartMatchTickHandlers()
    {
        var waiting = _onStartMatchTick;
        (_onStartMatchTick, _isStartMatchTickSet) = (null, true);
        waiting?.Invoke();
    }

    private void ChangeState(MatchState state)
    {
        var before = State;
        SyncedState = state;
        NotifyChangeState(before, state, isServer: true);
    }
}
