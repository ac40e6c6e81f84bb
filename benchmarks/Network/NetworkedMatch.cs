/*
 * Measures a server and twenty clients that run in one process over a simulated network. Connect
 * starts the server, lets the clients connect, gives each connection a Runner and prints the bytes
 * that one client receives a second. After that, each benchmark changes state or sends a call and
 * then runs Frames, which advances the shared clock and gives the server its frame before the
 * clients. The runtimes stay alive between benchmarks until Disconnect disposes them.
 */
using BenchmarkDotNet.Attributes;
using Engine.Network;

namespace Benchmarks.Network;

/// <summary>Twenty players who move all the time, each of whom observes all others.</summary>
[MemoryDiagnoser]
public class NetworkedMatch
{
    private const int Players = 20;
    private const float Tick = 0.05f;
    private const ushort Port = 1;

    private readonly List<Runtime> _clients = [];
    private readonly List<Runner> _runners = [];
    /// <summary>
    /// Time for the network and all runtimes, which moves only in Frames, so results don't depend
    /// on how fast the machine is.
    /// </summary>
    private readonly ManualClock _clock = new();
    private Runtime _server = null!;
    private int _tick;
    /// <summary>
    /// Bytes that reached the first client, counted by the handler that ConnectClient adds.
    /// </summary>
    private long _received;

    [GlobalSetup]
    public void Connect()
    {
        var network = new SimulatedNetwork(() => _clock.Seconds, seed: 1);
        _server = Create(network.CreateTransport());
        using var scope = _server.Enter();
        var server = _server.Get<NetworkServer>();
        server.Start(Port);
        for (var i = 0; i < Players; i++)
            _clients.Add(ConnectClient(network.CreateTransport()));

        // Connecting takes messages in both directions, so some frames must pass before the
        // server's list of connections is read below.
        for (var i = 0; i < 5; i++)
            Frames();

        // Iterates over a copy, so the collection of connections may change while players are
        // added.
        foreach (var connection in server.Connections.Values.ToArray())
        {
            var player = Template().Instantiate();
            _runners.Add(player.GetComponent<Runner>()!);
            server.AddPlayer(connection, player);
        }

        // Leaves the spawning of the players and the first full states out of the count below.
        for (var i = 0; i < 100; i++)
            StateOfATick();

        _received = 0;
        for (var i = 0; i < 1000; i++)
            StateOfATick();

        // 1000 ticks of 0.05 seconds make 50 seconds, so 500,000 received bytes would print as
        // 10,000 a second.
        Console.WriteLine($"// One client receives {_received / (1000 * Tick):0} bytes a second.");
        // The bytes above were counted at the default interval of 0.1 seconds, which is two ticks.
        // With 0, the interval no longer holds back an update, so each measured tick has state to
        // send.
        foreach (var runner in _runners)
            runner.Interval = 0;
    }

    [GlobalCleanup]
    public void Disconnect()
    {
        _server.Dispose();
        foreach (var client in _clients)
            client.Dispose();
    }

    /// <summary>The server writes every player's state for every client, and every client reads it.</summary>
    [Benchmark]
    public void StateOfATick()
    {
        _tick++;
        for (var i = 0; i < _runners.Count; i++)
        {
            // Both coordinates differ from those of the tick before, so there is always a change
            // to send. The casts wrap around: at tick 10,000, 70,000 becomes 4,464.
            _runners[i].Movement = new Movement((ushort)(_tick * 7 + i), (ushort)(_tick * 5 + i), _tick % 6000);
            _runners[i].Facing = (byte)_tick;
        }

        Frames();
    }

    /// <summary>The same frames without anything to send, to be subtracted from the other results.</summary>
    [Benchmark]
    public void IdleTick() => Frames();

    /// <summary>One call to all clients, sent and handled twenty times, in addition to an idle tick.</summary>
    [Benchmark]
    public void CallToAll()
    {
        using (_server.Enter())
            _runners[0].RpcHit(7, 120, 1, 2);

        Frames();
    }

    private void Frames()
    {
        _clock.Advance(Tick);
        _server.Frame(Tick);
        foreach (var client in _clients)
            client.Frame(Tick);
    }

    private Runtime Create(ITransport transport)
    {
        var runtime = new Runtime(new RuntimeOptions { RealClock = _clock });
        runtime.Log.Received += static entry => Console.WriteLine(entry.Text);
        runtime.Set(transport);
        return runtime;
    }

    private Runtime ConnectClient(ITransport transport)
    {
        // The list is still empty while the first client is being made, as Connect adds a client
        // only after this method returns. So just one client counts its bytes.
        if (_clients.Count == 0)
            transport.OnClientDataReceived += (_, data) => _received += data.Count;

        var runtime = Create(transport);
        using var scope = runtime.Enter();
        var client = runtime.Get<NetworkClient>();
        // The template and the handler are in place before Connect, so neither can come too late
        // for the server's first messages.
        client.RegisterTemplate(Template());
        client.Connected += _ => client.Ready();
        client.Connect("server", Port);
        return runtime;
    }

    private static SceneObject Template()
    {
        // Server and clients build the template with the same name and the same components in the
        // same order, so that both sides agree on what a player is.
        var template = SceneObject.CreateTemplate(nameof(Runner));
        template.AddComponent<NetworkIdentity>();
        template.AddComponent<Runner>();
        return template;
    }
}
