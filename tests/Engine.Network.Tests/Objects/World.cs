/*
 * Runs a server and its clients on the calling thread, with one manual clock and one simulated
 * network with a fixed seed. The constructor starts the server, adds the clients and steps long
 * enough for them to connect. After that, time moves only through Step, StepServer and Hang. A
 * test typically spawns a component on the server, steps, and looks up the client's copy by its
 * NetId with OnClient or FindOnClient.
 */
using System.Numerics;

namespace Engine.Network.Tests.Objects;

/// <summary>A server and its clients in one process, each in a runtime of its own, on one virtual clock.</summary>
public sealed class World : IDisposable
{
    public const float Tick = 0.05f;

    private const ushort Port = 7788;

    private readonly ManualClock _clock = new();
    private readonly List<Runtime> _runtimes = [];

    public World(int clients = 1, NetworkConditions conditions = default, bool host = false)
    {
        // Must exist before the first AddRuntime, which takes a transport from it.
        Network = new SimulatedNetwork(() => _clock.Seconds, seed: 7, conditions);
        // Added first, so in each step the server's frame runs before those of the clients.
        ServerRuntime = AddRuntime();
        using (ServerRuntime.Enter())
        {
            Assert.True(Server.Start(Port));
            if (host)
            {
                // The host's client lives in the server's runtime and is not in Clients.
                ServerRuntime.Get<NetworkClient>().ConnectLocal();
                ServerRuntime.Get<NetworkClient>().Ready();
            }
        }

        for (var i = 0; i < clients; i++)
            AddClient();

        // Allows for four one-way trips at the longest delay, plus three ticks. A delay of 0.1 and
        // a jitter of 0.03 give 0.52 / 0.05, cut to 10, and so 13 ticks; perfect conditions give
        // 3.
        Step(clients == 0 ? 1 : (int)((conditions.Delay + conditions.Jitter) * 4 / Tick) + 3);
    }

    public SimulatedNetwork Network { get; }
    public Runtime ServerRuntime { get; }
    public List<Runtime> Clients { get; } = [];
    public List<string> Log { get; } = [];
    public int ThreadId { get; } = Environment.CurrentManagedThreadId;
    public NetworkServer Server => ServerRuntime.Get<NetworkServer>();

    /// <summary>
    /// Runs no frame itself: after adding a client later, a test must step before the client can be
    /// connected.
    /// </summary>
    public Runtime AddClient()
    {
        var runtime = AddRuntime();
        Clients.Add(runtime);
        using (runtime.Enter())
        {
            var client = runtime.Get<NetworkClient>();
            client.RegisterTemplate(Template<Animal>());
            client.RegisterTemplate(Template<Wolf>());
            client.RegisterTemplate(Template<Cat>());
            client.Connected += _ => client.Ready();
            client.Connect("server", Port);
        }

        return runtime;
    }

    public void Step(int ticks = 1, Action? eachTick = null)
    {
        for (var i = 0; i < ticks; i++)
        {
            // The clock moves first, so the frames see the new time. The callback runs between the
            // two and outside any runtime's scope; it may add a client, which a frame may not,
            // because the list is being enumerated then.
            _clock.Advance(Tick);
            eachTick?.Invoke();
            foreach (var runtime in _runtimes)
                runtime.Frame(Tick);
        }
    }

    /// <summary>Runs a frame of the server alone.</summary>
    public void StepServer() => Hang(Tick);

    /// <summary>Lets time pass in which the server runs only one frame.</summary>
    public void Hang(double seconds)
    {
        // The clock is shared, so the clients miss frames but not time: after Hang(2), the next
        // Step gives them a frame of 0.05 while the clock has moved by 2.05.
        _clock.Advance(seconds);
        ServerRuntime.Frame(seconds);
    }

    /// <summary>Spawns an object on the server.</summary>
    public T Spawn<T>(NetworkConnection? owner = null, Vector3 position = default, Action<T>? prepare = null) where T : NetworkBehaviour, new()
    {
        using (ServerRuntime.Enter())
        {
            var component = Create<T>(position);
            // Runs before the spawn, so the object already has these values when it is spawned.
            prepare?.Invoke(component);
            Server.Spawn(component.SceneObject, owner);
            return component;
        }
    }

    /// <summary>Creates an object on the server without spawning it on the clients.</summary>
    public T Create<T>(Vector3 position) where T : NetworkBehaviour, new()
    {
        using (ServerRuntime.Enter())
            return Template<T>().Instantiate(position, Quaternion.Identity).GetComponent<T>()!;
    }

    /// <summary>The client's copy of the server's component.</summary>
    public T OnClient<T>(T component, int client = 0) where T : NetworkBehaviour => FindOnClient(component, client)!;

    /// <summary>
    /// Null if the client has no object with this NetId, or if that object lacks the component.
    /// </summary>
    public T? FindOnClient<T>(T component, int client = 0) where T : NetworkBehaviour =>
        Clients[client].Get<NetworkClient>().Find(component.NetId) is { } identity ? identity.GetComponent<T>() : null;

    /// <summary>
    /// Local connections are skipped, so index 0 is the first remote one in the order of
    /// Connections.
    /// </summary>
    public NetworkConnection ConnectionOf(int client) => Server.Connections.Values.Where(static each => !each.IsLocal).ElementAt(client);

    public void Dispose()
    {
        foreach (var runtime in _runtimes)
            runtime.Dispose();
    }

    /// <summary>
    /// Each call builds a new template, so the runtimes share no instance, only the name taken from
    /// the type. Callers enter a runtime first.
    /// </summary>
    public static SceneObject Template<T>() where T : NetworkBehaviour, new()
    {
        var template = SceneObject.CreateTemplate(typeof(T).Name);
        template.AddComponent<NetworkIdentity>();
        template.AddComponent<T>();
        return template;
    }

    private Runtime AddRuntime()
    {
        var runtime = new Runtime(new RuntimeOptions { RealClock = _clock });
        runtime.Log.Received += entry => Log.Add(entry.Text);
        // Set before the session is fetched, so that the session finds the simulated transport.
        runtime.Set(Network.CreateTransport());
        runtime.Get<NetworkSession>();
        _runtimes.Add(runtime);
        return runtime;
    }
}
