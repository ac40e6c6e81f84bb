using Engine.Network;
using Game.Account.Connection;
using Game.Match.Animals;
using Game.Match.Arena;
using Game.Match.Bots;
using Game.Match.Configuration;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Hosting;
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Pools;
using Game.Match.Rulesets;
using Game.Match.Simulation;
using Google.Protobuf;
using Protos;
using Serilog;
using MatchType = Game.Match.Flow.MatchType;

namespace Game.Match.Tests.Flow;

/// <summary>A dedicated server or a host, created as the game does it, and the players who join it.</summary>
internal sealed class OpenMatch : IDisposable
{
    private const ushort Port = 7788;

    private readonly ManualClock _clock = new();
    private readonly SimulatedNetwork _network;
    private readonly List<MatchSide> _sides = [];
    private readonly FaultCheck _errorCheck;
    private readonly BotDiary _diary = new();

    /// <summary>Whether bots stand still; only tests about bots let them act.</summary>
    private readonly bool _areBotsIdle;

    private readonly string _gameMode;

    /// <summary>The names of the players whom the metagame server has sent to this match.</summary>
    private readonly HashSet<string> _announced = [];

    /// <summary>The animals that players and bots can play.</summary>
    private readonly string[] _animals;

    private OpenMatch(bool areBotsIdle = true, string gameMode = "solo", double delay = 0.03, string[]? animals = null)
    {
        _errorCheck = new FaultCheck(() => Errors);
        _animals = animals ?? ["frog", "lion", "cat", "elephant", "owl", "penguin", "crocodile", "rhino"];
        _gameMode = gameMode;
        _areBotsIdle = areBotsIdle;
        _network = new SimulatedNetwork(() => _clock.Seconds, seed: 5, new NetworkConditions { Delay = delay });
        ServerSide = AddSide();
        ServerSide.Run(CalmFrogs);
        Cluster.Answers["metagame.playerRemote.playerEnterRoom"] = Enter;
        Cluster.Answers["metagame.playerRemote.getMatchPlayers"] = FindAnnounced;
        Cluster.Answers["metagame.roomRemote.getGameConfig"] = _ => Settings();
        Cluster.Answers["metagame.matchRemote.createMatch"] = static _ => new DefaultAnswer { Code = "QOR-200" };
        Cluster.Answers["metagame.matchRemote.startMatch"] = static _ => new DefaultAnswer { Code = "QOR-200" };
        Cluster.Answers["metagame.matchRemote.finishMatch"] = static _ => new DefaultAnswer { Code = "QOR-200" };
        Cluster.Answers["metagame.matchRemote.playerExitRoom"] = static _ => new PlayerExitAnswer { Code = "QOR-200" };
        Cluster.Answers["metagame.botRemote.getBots"] = static _ => new GetPersistentBotsAnswer { Code = "QOR-200" };
    }

    /// <summary>The delay and the losses of all connections from now on.</summary>
    public NetworkConditions Conditions
    {
        set => _network.Conditions = value;
    }

    public ScriptedCluster Cluster { get; } = new();

    /// <summary>The characters of players who do not play the frog, by the players' names.</summary>
    public Dictionary<string, string> Characters { get; } = [];

    /// <summary>The parties of players who enter together, by the players' names.</summary>
    public Dictionary<string, string> Parties { get; } = [];

    /// <summary>Further parts of the players' profiles on the metagame server, by the players' names.</summary>
    public Dictionary<string, GetPlayerProfileAnswer> Profiles { get; } = [];

    /// <summary>The warnings and errors in the server's log.</summary>
    public ServerErrors ServerErrors { get; } = new();

    public MatchSide ServerSide { get; }

    public IEnumerable<MatchSide> Sides => _sides;

    /// <summary>The delegate that runs a dedicated server, and the room to which it reports.</summary>
    public ServerDelegate Server { get; private set; } = null!;

    public StandaloneRoom Room { get; } = new();

    public MatchReferee Referee => ServerSide.Run(static () => GameCore.MatchReferee!);

    public IEnumerable<string> Errors => [.. _sides.SelectMany(static side => side.Errors).Select(static entry => $"{entry}"), .. ServerErrors.Lines];

    /// <summary>Whether the test provokes errors and checks them itself. Any other test fails at the first error.</summary>
    public bool ExpectsErrors
    {
        set => _errorCheck.AreExpected = value;
    }

    /// <summary>Starts a dedicated server.</summary>
    /// <param name="lobbySeconds">The seconds for which the lobby waits for players.</param>
    /// <param name="gameMode">The game mode of the match.</param>
    /// <param name="delay">The seconds that each message takes.</param>
    /// <param name="animals">The animals that can be played, if they differ from the usual ones.</param>
    public static OpenMatch Dedicated(int lobbySeconds = 1, string gameMode = "solo", double delay = 0.03, string[]? animals = null)
    {
        var match = new OpenMatch(gameMode: gameMode, delay: delay, animals: animals);
        match.Cluster.Answers["metagame.roomRemote.getGameConfig"] = _ => match.Settings(lobbySeconds);
        match.Server = match.ServerSide.Run(() => new ServerDelegate(match.Cluster, match.Room, match.Matches(match.ServerSide)));
        match.ServerSide.Run(() => match.Server.Start().Forget());
        return match;
    }

    /// <summary>Starts a match whose host is also its player.</summary>
    public static (OpenMatch Match, Visitor Player) Hosted(
        string name, string gameMode = "solo", Action<RulesetData>? rules = null, bool areBotsIdle = true, string character = "frog", MatchType? type = null, string? forcedCharacter = null,
        string[]? animals = null)
    {
        var match = new OpenMatch(areBotsIdle, animals: animals);
        match.Characters[name] = character;
        var side = match.ServerSide;
        if (rules != null)
            side.Run(() => Runtime.Current.Get<AssetDatabase>().Load<RulesetsData>("RulesetsData")!.Rulesets.ForEach(rules));

        var player = side.Run(() =>
        {
            var matches = match.Matches(side);
            var client = new GameNetworkClientLocal(PlayerOf(name));
            var holders = matches.CreateLocalMatch(new GameNetworkServer(match.Cluster, new QuenzaRoomRemote()), client, gameMode, type, forcedCharacter);
            match.Wait(1);
            return new Visitor(side, matches, client, holders.Result);
        });
        return (match, player);
    }

    /// <summary>Lets a player join, and waits until their character exists.</summary>
    /// <param name="name">The player's name.</param>
    /// <param name="gameMode">The game mode that the player's client expects, if it differs from the match's.</param>
    public Visitor Join(string name, string? gameMode = null)
    {
        var visitor = Announce(name, gameMode);
        visitor.Connect();
        Wait(2);
        return visitor;
    }

    /// <summary>Creates a player whom the metagame server has sent to this match, but who has not connected yet.</summary>
    public Visitor Announce(string name, string? gameMode = null)
    {
        _announced.Add(name);
        return Prepare(name, gameMode);
    }

    /// <summary>Creates a player whom the metagame server accepts if the match asks, but has not sent.</summary>
    public Visitor Prepare(string name, string? gameMode = null) => Prepare(AddSide(), name, gameMode);

    /// <summary>Lets a player lose the connection and return with the same program, and waits until their character exists.</summary>
    /// <remarks>The server notices the loss late, when the player may be back already.</remarks>
    public Visitor Return(Visitor player, string name)
    {
        var conditions = _network.Conditions;
        _network.Conditions = conditions with { Loss = 1 };
        player.Leave();
        _network.Conditions = conditions;
        Wait(0.2);
        var back = Prepare(player.Side, name, gameMode: null);
        back.Connect();
        for (var tries = 0; tries < 100 && !back.Own.Exists(); tries++)
            Wait(0.05);

        return back;
    }

    public void Kill(IEnumerable<SceneObject> victims, SceneObject? killer = null) =>
        ServerSide.Run(() =>
        {
            foreach (var victim in victims.ToArray())
                victim.GetComponent<HealthController>()!.TakeDamage(1_000_000, killer, killer.Exists() ? ChangeHealthOrigin.DamageBow : ChangeHealthOrigin.DamageRedZone, true, false);

            Wait(0.1);
        });

    /// <summary>Kills all other players, so that this one wins.</summary>
    public void LetWin(string name)
    {
        var players = Referee.PlayersCollection;
        var winner = players.RealPlayersPool.GetPlayerObject(name);
        Kill([.. players.AllInGamePlayers.Where(player => player != winner), .. players.GuardsInGame], winner);
    }

    public void Wait(double seconds)
    {
        for (var left = seconds; left > 0; left -= 0.05)
        {
            _clock.Advance(0.05);
            foreach (var side in _sides)
            {
                // Animal models are created on other threads, and a match does not begin before they are complete.
                SpinWait.SpinUntil(() => !side.Runtime.Get<AssetDatabase>().IsMaking);
                side.Runtime.Frame(0.05);
            }

            EndStep();
        }
    }

    /// <summary>Makes the fire harmless, which would reach players who stay in one place.</summary>
    public void PutOutFire() => ServerSide.Run(static () =>
    {
        foreach (var zone in Runtime.Current.Scenes.FindAll<RedZoneController>())
            zone.DamageModifier = 0;
    });

    /// <summary>Lets days pass in which nothing happens.</summary>
    public void Skip(int days) => _clock.Advance(TimeSpan.FromDays(days).TotalSeconds);

    /// <summary>Waits until the lobby closes. Players cannot act before.</summary>
    public void WaitForStart()
    {
        for (var waited = 0; waited < 100 && Referee.State != MatchState.Running; waited++)
            Wait(0.1);

        // Clients hear of it a moment later.
        Wait(0.2);
    }

    /// <summary>Lets time pass while each client runs at its own frame rate, as on different screens.</summary>
    public void Wait(double seconds, Func<MatchSide, int> framesPerSecond)
    {
        var (now, frames) = (0.0, new PriorityQueue<(MatchSide Side, double Length), double>());
        foreach (var side in _sides)
            frames.Enqueue((side, 1.0 / framesPerSecond(side)), 1.0 / framesPerSecond(side));

        while (frames.TryDequeue(out var next, out var due) && due <= seconds)
        {
            _clock.Advance(due - now);
            now = due;
            next.Side.Runtime.Frame(next.Length);
            frames.Enqueue(next, due + next.Length);
            EndStep();
        }
    }

    public void Dispose()
    {
        foreach (var side in _sides)
            side.Dispose();

        _diary.Print();
        _errorCheck.Run();
    }

    /// <summary>Switches off the frogs' poison: nearly all players are frogs, and they stand close together.</summary>
    private static void CalmFrogs()
    {
        var menace = Runtime.Current.Get<AssetDatabase>().Load<ColorfulMenaceProperties>("FrogMenace")!;
        (menace.Radius, menace.AuraPoisonDamage) = (0, 0);
    }

    private void EndStep()
    {
        _errorCheck.Run();
        ServerSide.Run(() => _diary.Write(_clock.Seconds));
    }

    private Visitor Prepare(MatchSide side, string name, string? gameMode) => side.Run(() =>
    {
        var matches = Matches(side);
        var client = new GameNetworkClientRemote("server", [new(ConnectionProtocol.UDP, Port)], "", PlayerOf(name));
        return new Visitor(side, matches, client, matches.CreateMultiplayerMatch(client, gameMode ?? _gameMode));
    });

    private MatchFactory Matches(MatchSide side)
    {
        var config = new GameConfig(side.Bundle);
        var matches = new MatchFactory(new SceneObjectFactory(side.Bundle, config), config);
        matches.Configure(Settings());
        return matches;
    }

    /// <summary>The game's own configuration, with a short lobby and few animals.</summary>
    private ConfigGameInfo Settings(int lobbySeconds = 1)
    {
        var settings = LocalMetagameConfigClient.GetLocalGameConfig();
        settings.ConfigBattle.MatchmakingTimeouts[-1] = lobbySeconds;
        var animals = settings.ConfigChars.Where(animal => _animals.Contains(animal.Id)).ToArray();
        settings.ConfigChars.Clear();
        settings.ConfigChars.Add(animals);
        return settings;
    }

    private static PlayerCredentials PlayerOf(string name) => new(name, name);

    private PlayerEnterAnswer Enter(IMessage args)
    {
        var name = ((PlayerEnterArgs)args).AccessToken;
        return new PlayerEnterAnswer { Profile = FindProfile(name), TeamId = PartyOf(name), TeamSize = SizeOf(name), GameMode = _gameMode };
    }

    private GetMatchPlayersAnswer FindAnnounced(IMessage args) => new()
    {
        Players =
        {
            _announced.Except(((GetMatchPlayersArgs)args).PresentPlayerIds)
                .Select(name => new MatchPlayer { Profile = FindProfile(name), AccessToken = name, TeamId = PartyOf(name), TeamSize = SizeOf(name), GameMode = _gameMode }),
        },
    };

    private string PartyOf(string name) => Parties.GetValueOrDefault(name, name);

    private uint SizeOf(string name) => (uint)Math.Max(Parties.Count(other => other.Value == PartyOf(name)), 1);

    private GetPlayerProfileAnswer FindProfile(string name)
    {
        var profile = new GetPlayerProfileAnswer { Id = name, Name = name, Char = Characters.GetValueOrDefault(name, "frog") };
        if (Profiles.TryGetValue(name, out var more))
            profile.MergeFrom(more);

        return profile;
    }

    private static void CalmDown(BotProfileConfig bots) => (bots.DisableWalk, bots.DisableScan, bots.StickerChance, bots.SpecialProb) = (true, true, 0, 0);

    private MatchSide AddSide()
    {
        var side = new MatchSide(_clock, _network);
        side.Runtime.Set<ISceneSource>(new Meadow());
        side.Runtime.Set<ILogger>(new LoggerConfiguration().WriteTo.Sink(ServerErrors).CreateLogger());
        side.Run(() =>
        {
            side.Bundle["GameplayView"] = SceneObject.CreateTemplate("GameplayView");
            foreach (var ruleset in Runtime.Current.Get<AssetDatabase>().Load<RulesetsData>("RulesetsData")!.Rulesets)
            {
                ruleset.PlayerSpawnPoints = Meadow.CreatePlayerPoints();
                (ruleset.UseCustomRandomSeed, ruleset.Seed) = (true, 7);
                foreach (var strategy in _areBotsIdle ? Enum.GetValues<BotStrategy>() : [])
                    CalmDown(ruleset.BotsConfigObject!.GetProfilesByStrategy(strategy)!.GetBotProfile(""));
            }
        });
        _sides.Add(side);
        return side;
    }
}
