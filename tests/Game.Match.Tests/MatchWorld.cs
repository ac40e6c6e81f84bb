using System.Numerics;
using Engine.Network;
using Game.Match.Animals;
using Game.Match.Rulesets;
using Game.Match.Simulation;

namespace Game.Match.Tests;

/// <summary>A match in one process: a server or a host, and its clients. Each has its own runtime, and all share one virtual clock.</summary>
/// <remarks>
/// Register the templates that the server may spawn, spawn objects, let time pass, and check each side's copies:
/// <code>
/// using var world = new MatchWorld(clients: 2);
/// world.Register("Wolf", wolf => wolf.AddComponent&lt;Wolf&gt;());
/// var wolf = world.SpawnPlayer&lt;Wolf&gt;("Wolf", world.Clients[0]);
/// world.Ticks(5);
/// Assert.Equal(wolf.Health, world.Clients[1].Find(wolf).Health);
/// </code>
/// Code that is not a component's callback runs on a side through <see cref="MatchSide.Run"/>.
/// </remarks>
public sealed class MatchWorld : IDisposable
{
    public const double SecondsPerTick = 0.05;

    private const ushort Port = 7788;

    private readonly ManualClock _clock = new();
    private readonly FaultCheck _errorCheck;
    private readonly Action<RulesetData>? _rules;
    private readonly Action<MatchSide>? _prepare;

    /// <summary>Sets up a match whose loops run on all sides.</summary>
    /// <param name="clients">The number of clients that connect to the server.</param>
    /// <param name="conditions">The delay and the losses of their connections.</param>
    /// <param name="host">Whether the server is also a player's client.</param>
    /// <param name="rules">Changes the match's ruleset on every side.</param>
    /// <param name="prepare">Registers content on every side, before the side sets up the match.</param>
    public MatchWorld(
        int clients = 1, NetworkConditions conditions = default, bool host = false, Action<RulesetData>? rules = null, Action<MatchSide>? prepare = null)
    {
        _errorCheck = new FaultCheck(() => Errors.Select(static entry => $"{entry}"));
        _rules = rules;
        _prepare = prepare;
        Network = new SimulatedNetwork(() => _clock.Seconds, seed: 7, conditions);
        Server = NewSide();
        Sides.Add(Server);
        Server.Run(() => Assert.True(Server.NetworkServer.Start(Port)));
        Server.SetupCore(isServer: true, isClient: host, rules);
        Server.Run(() => Server.Core.GameLoop.StartLoop());

        // Frames then begin in the first quarter of each tick, so that a client whose clock is half a frame off still runs the same ticks.
        Frame(0.75 * SecondsPerTick);
        if (host)
        {
            Server.Run(() =>
            {
                Server.NetworkClient.ConnectLocal();
                Server.NetworkClient.Ready();
            });
            Server.Connection = Server.NetworkServer.Connections.Values.Single();
        }

        for (var i = 0; i < clients; i++)
            AddClient();
    }

    public SimulatedNetwork Network { get; }

    public MatchSide Server { get; }

    public List<MatchSide> Clients { get; } = [];

    /// <summary>The server, followed by the clients.</summary>
    public List<MatchSide> Sides { get; } = [];

    /// <summary>Runs one frame of a side; benchmarks replace it to measure.</summary>
    public Action<MatchSide, double> RunFrame { get; set; } = static (side, seconds) => side.Runtime.Frame(seconds);

    /// <summary>The errors and exceptions in the logs of all sides.</summary>
    public IEnumerable<LogEntry> Errors => Sides.SelectMany(static side => side.Errors);

    /// <summary>Whether the test provokes errors and checks them itself. Any other test fails at the first error.</summary>
    public bool ExpectsErrors
    {
        set => _errorCheck.AreExpected = value;
    }

    /// <summary>Connects another client, and waits until its loop runs.</summary>
    public MatchSide AddClient()
    {
        var side = NewSide();
        Clients.Add(side);
        Sides.Add(side);
        side.SetupCore(isServer: false, isClient: true, _rules);
        side.Run(() =>
        {
            side.NetworkClient.Connected += _ => side.NetworkClient.Ready();
            side.NetworkClient.Connect("server", Port);
        });

        var known = Server.NetworkServer.Connections.Values.ToHashSet();
        for (var waited = 0; side.Connection is not { IsReady: true } || !side.Runtime.Get<NetworkSession>().Clock.IsSynchronised; waited++)
        {
            Assert.True(waited < 1000, "The client does not get through to the server.");
            Ticks(1);
            side.Connection ??= Server.NetworkServer.Connections.Values.FirstOrDefault(connection => !known.Contains(connection));
        }

        var startTime = Server.Core.GameLoop.StartTime;
        side.Run(() => side.Core.GameLoop.RefreshClientTick(startTime));
        return side;
    }

    /// <summary>Registers a template on every side, so that the server can spawn it.</summary>
    public void Register(string template, Action<SceneObject> build)
    {
        foreach (var side in Sides)
            side.Run(() => side.Register(template, build));
    }

    /// <summary>Registers a template of the game's content on every side, so that the server can spawn it.</summary>
    public void Register(string template)
    {
        foreach (var side in Sides)
            side.Run(() => side.Register(Runtime.Current.Get<AssetDatabase>().Load<SceneObject>(template)!));
    }

    /// <summary>Spawns an object. A client can be its owner, and may then send calls for it.</summary>
    public T Spawn<T>(string template, MatchSide? owner = null, Vector3 position = default) where T : class =>
        Server.Run(() =>
        {
            var made = Server.Instantiate(template, position);
            Server.NetworkServer.Spawn(made, owner?.Connection);
            return made.GetComponent<T>()!;
        });

    /// <summary>Spawns the character of a client's or the host's player.</summary>
    public T SpawnPlayer<T>(string template, MatchSide player, Vector3 position = default) where T : class =>
        Server.Run(() =>
        {
            var made = Server.Instantiate(template, position);
            Assert.True(Server.NetworkServer.AddPlayer(player.Connection!, made));
            return made.GetComponent<T>()!;
        });

    /// <summary>Lets time pass in frames of one tick each.</summary>
    public void Ticks(int count, Action? beforeEach = null)
    {
        for (; count > 0; count--)
        {
            beforeEach?.Invoke();
            Frame(SecondsPerTick);
        }
    }

    /// <summary>Runs one frame on every side.</summary>
    public void Frame(double seconds = 1.0 / 60)
    {
        _clock.Advance(seconds);
        foreach (var side in Sides)
            RunFrame(side, seconds);

        _errorCheck.Run();
    }

    /// <summary>Lets time pass in which one side runs only a single frame.</summary>
    public void Hang(MatchSide hanging, double seconds)
    {
        var run = RunFrame;
        RunFrame = (side, passed) =>
        {
            if (side != hanging)
                run(side, passed);
        };
        Ticks((int)Math.Round(seconds / SecondsPerTick));
        RunFrame = run;
        RunFrame(hanging, seconds);
    }

    public void Dispose()
    {
        foreach (var side in Sides)
            side.Dispose();

        _errorCheck.Run();
    }

    private MatchSide NewSide()
    {
        var side = new MatchSide(_clock, Network);
        side.Run(() => _prepare?.Invoke(side));
        return side;
    }
}
