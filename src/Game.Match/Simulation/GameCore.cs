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

/// <summary>The root of the running match: what all its parts share, and what drives them once a frame.</summary>
/// <remarks>
/// One of the three set-ups makes this program a client, a server or, for matches without a network, both. What the
/// properties hold is there from then until <see cref="Clear"/>.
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

    /// <summary>Runs inputs inside the tick.</summary>
    public GameInputProcessor GameInputProcessor { get; private set; } = null!;

    /// <summary>Runs inputs once a frame, on the client.</summary>
    public GameInputProcessor ClientInputProcessor { get; private set; } = null!;

    public MatchRefereeHolder RefereeHolder { get; private set; } = null!;
    public RedZoneHolder RedZoneHolder { get; private set; } = null!;

    /// <summary>What the bots of the match share.</summary>
    public BotCommonData BotCommonData { get; private set; } = null!;

    /// <summary>None on a dedicated server.</summary>
    public GameNetworkClient? Client { get; private set; }

    /// <summary>None on a client.</summary>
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

    /// <summary>Continues the match with a copy of another ruleset.</summary>
    public void UpdateRuleset(RulesetData ruleset)
    {
        var before = CurrentRuleset;
        CurrentRuleset = ruleset.Copy();
        if (before.Exists())
            before.DestroyNow();
    }

    /// <summary>Ends the match: from here on nothing runs or registers until the next set-up.</summary>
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

        // It knows the referee, and he the whole match.
        CurrentRuleset = null!;
    }

    /// <summary>Reads from the stored settings when a bad connection is given up.</summary>
    public void UpdateNetworkingMaxDisconnectThreshold()
    {
        _networkingMaxDisconnectCounterThreshold = Preferences.GetInt($"{DisconnectPreference}_enabled") == 1
            ? Preferences.GetInt($"{DisconnectPreference}_threshold")
            : NetworkingMaxDisconnectCounterThreshold;
    }

    /// <summary>On a client of a running match, leaves it once the connection has been too bad for too long.</summary>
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

    /// <summary>Patience with a bad connection is counted in steps, which last as long on every screen, whether or not "max_disconnect_fixed_update" is on.</summary>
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
