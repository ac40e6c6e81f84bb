using Engine.Network;
using Game.Match.Analytics;
using Game.Match.Arena;
using Game.Match.Bots;
using Game.Match.Configuration;
using Game.Match.Flow;
using Game.Match.Input;
using Game.Match.Network;
using Game.Match.Pools;
using Game.Match.Rulesets;
using Game.Platform.Collections;
using Game.Platform.Pools;
using Game.Platform.Singletons;
using Game.Platform.Ui;

namespace Game.Match.Simulation;

/// <summary>The root of the running match: holds the objects that all its parts share, and runs the game loop in each frame.</summary>
/// <remarks>
/// One of three set-up methods makes this program a client, a server or, for matches without a network, both. The properties are set
/// from then until <see cref="Clear"/>.
/// </remarks>
public sealed partial class GameCore : Singleton<GameCore>
{
    [Dependency] private partial PreferenceStore Preferences { get; }
    [Dependency] private partial NetworkClient NetworkClient { get; }

    public const int NetworkingMaxDisconnectCounterThreshold = 600;

    private const string DisconnectPreference = "connectivity_refactor_networking_max_disconnect";

    private int _networkingMaxDisconnectCounterThreshold;
    private bool _hasGivenUp;
    private GameplayNetworkObserver? _gameplayNetworkObserver;

    public GameConfig GameConfig { get; private set; } = null!;

    /// <summary>The match's own copy of its ruleset.</summary>
    public RulesetData CurrentRuleset { get; private set; } = null!;

    public AbstractSceneObjectFactory SceneObjectFactory { get; private set; } = null!;
    public GameLoop GameLoop { get; private set; } = null!;
    public GamePhysics GamePhysics { get; private set; } = null!;
    public BiomeManager BiomeManager { get; private set; } = null!;
    public NetworkStatusManager NetworkStatusManager { get; private set; } = null!;

    /// <summary>Runs inputs in each tick.</summary>
    public GameInputProcessor GameInputProcessor { get; private set; } = null!;

    /// <summary>Runs inputs in each frame, on the client.</summary>
    public GameInputProcessor ClientInputProcessor { get; private set; } = null!;

    public MatchRefereeHolder RefereeHolder { get; private set; } = null!;
    public RedZoneHolder RedZoneHolder { get; private set; } = null!;

    /// <summary>The data that all bots of the match share.</summary>
    public BotCommonData BotCommonData { get; private set; } = null!;

    /// <summary>The client; null on a dedicated server.</summary>
    public GameNetworkClient? Client { get; private set; }

    /// <summary>The server; null on a remote client.</summary>
    public GameNetworkServer? Server { get; private set; }

    public void SetupClient(
        GameConfig config, RulesetData ruleset, AbstractSceneObjectFactory factory, GameNetworkClient client, MatchRefereeHolder refereeHolder, RedZoneHolder redZoneHolder)
    {
        Setup(config, ruleset, factory, null, client, refereeHolder, redZoneHolder);
        _gameplayNetworkObserver = new GameplayNetworkObserver();
        client.AddObserver(_gameplayNetworkObserver);
        refereeHolder.AddObserver(_gameplayNetworkObserver);
    }

    public void SetupServer(
        GameConfig config, RulesetData ruleset, AbstractSceneObjectFactory factory, GameNetworkServer server, MatchRefereeHolder refereeHolder, RedZoneHolder redZoneHolder) =>
        Setup(config, ruleset, factory, server, null, refereeHolder, redZoneHolder);

    public void SetupLocal(
        GameConfig config, AbstractSceneObjectFactory factory, RulesetData ruleset, GameNetworkServer server, GameNetworkClient client, MatchRefereeHolder refereeHolder, RedZoneHolder redZoneHolder) =>
        Setup(config, ruleset, factory, server, client, refereeHolder, redZoneHolder);

    /// <summary>Replaces the match's ruleset by a copy of another one.</summary>
    public void UpdateRuleset(RulesetData ruleset)
    {
        var before = CurrentRuleset;
        CurrentRuleset = ruleset.Copy();
        if (before.Exists())
            before.DestroyNow();
    }

    /// <summary>Ends the match. Until the next set-up, nothing runs or registers.</summary>
    public void Clear()
    {
        if (_gameplayNetworkObserver is { } observer)
        {
            Client?.RemoveObserver(observer);
            RefereeHolder.RemoveObserver(observer);
            _gameplayNetworkObserver = null;
        }

        RefereeHolder = null!;
        RedZoneHolder = null!;
        GameConfig = null!;
        SceneObjectFactory = null!;
        Client = null;
        Server = null;
        GameLoop?.Clear();
        GameLoop = null!;
        GamePhysics?.Clear();
        GamePhysics = null!;
        BiomeManager?.Dispose();
        BiomeManager = null!;
        BotCommonData = null!;
        NetworkStatusManager = null!;
        base.Enabled = false;
        Shared.Enabled = false;
        Shared.Core = null;
        Shared.Loop = null;
        if (CurrentRuleset.Exists())
            CurrentRuleset.DestroyNow();

        // Cleared, because the destroyed ruleset refers to the referee, which would keep the whole match in memory.
        CurrentRuleset = null!;
    }

    /// <summary>Reads the limit for bad connections from the stored settings.</summary>
    public void UpdateNetworkingMaxDisconnectThreshold()
    {
        _networkingMaxDisconnectCounterThreshold = Preferences.GetInt($"{DisconnectPreference}_enabled") == 1
            ? Preferences.GetInt($"{DisconnectPreference}_threshold")
            : NetworkingMaxDisconnectCounterThreshold;
    }

    /// <summary>On a client, leaves the running match when the connection has been too bad for too long.</summary>
    public void HealthCheck()
    {
        var referee = RefereeHolder.MatchReferee;
        if (Client is not { } client || Server != null || _hasGivenUp || !referee.Exists() || !referee.State.HasStarted())
            return;

        NetworkStatusManager.UpdatePing(NetworkClient.RoundTripTime, _networkingMaxDisconnectCounterThreshold);
        if (!NetworkStatusManager.ShouldDisconnect)
            return;

        _hasGivenUp = true;
        client.Disconnect(DisconnectReason.HighLatency);
    }

    protected override void Update()
    {
        if (!Shared.Enabled)
            return;

        GameLoop.FixedUpdate();
        if (Shared.Enabled)
            GameLoop.Update();
    }

    /// <summary>
    /// Checks the connection in fixed steps, so that the limit does not
    /// depend on the frame rate, whatever "max_disconnect_fixed_update" says.
    /// </summary>
    protected override void FixedUpdate()
    {
        if (Shared.Enabled)
            HealthCheck();
    }

    protected override void OnApplicationQuit()
    {
        base.Enabled = false;
        Shared.Enabled = false;
    }

    protected override void OnDestroy()
    {
        if (ReferenceEquals(Shared.Core, this))
            Clear();

        base.OnDestroy();
    }

    private void Setup(
        GameConfig config, RulesetData ruleset, AbstractSceneObjectFactory factory, GameNetworkServer? server, GameNetworkClient? client, MatchRefereeHolder refereeHolder, RedZoneHolder redZoneHolder)
    {
        GameConfig = config;
        CurrentRuleset = ruleset;
        SceneObjectFactory = factory;
        RefereeHolder = refereeHolder;
        RedZoneHolder = redZoneHolder;
        Server = server;
        Client = client;
        _hasGivenUp = false;

        NetworkStatusManager = new NetworkStatusManager();
        BiomeManager = new BiomeManager();
        BotCommonData = new BotCommonData();
        GamePhysics = new GamePhysics();
        GameInputProcessor = new GameInputProcessor();
        ClientInputProcessor = new GameInputProcessor();
        GameLoop = new GameLoop(GamePhysics, GameInputProcessor, ClientInputProcessor);
        Shared.Random = ruleset.UseCustomRandomSeed ? new RandomSource(ruleset.Seed) : Runtime.Current.Random.Branch();
        Shared.Core = this;
        Shared.Loop = GameLoop;
        Shared.Enabled = true;
        base.Enabled = true;
        UpdateNetworkingMaxDisconnectThreshold();
    }
}
