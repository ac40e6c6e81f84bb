namespace Engine.Network;

/// <summary>Everything that server and client of one program share: the transport, the clock, the objects.</summary>
/// <remarks>The default transport is UDP with TCP as fallback; set an <see cref="ITransport"/> in the runtime to replace it.</remarks>
public sealed class NetworkSession : IRuntimeService
{
    private Runtime _runtime = null!;
    private ITransport? _transport;
    private readonly LogQuota _refusals = new(linesAMinute: 60);

    public NetworkWriterPool Writers { get; } = new();

    /// <summary>The server's present time in seconds; on clients an estimate.</summary>
    public double Time => Clock.Time;

    public NetworkTime Clock { get; private set; } = null!;

    /// <summary>Limits the logged refusals of all connections together, because a peer can always open new connections.</summary>
    internal bool MayLogRefusal() => _refusals.Allows(_runtime.Time.RealNow);

    internal ITransport Transport => _transport ??= FindTransport();

    /// <summary>The spawned object with this number, on the server or the client of this program.</summary>
    public NetworkIdentity? Find(uint netId) =>
        _runtime.Get<NetworkServer>().Find(netId) is { } served ? served : _runtime.Get<NetworkClient>().Find(netId);

    void IRuntimeService.Attach(Runtime runtime)
    {
        _runtime = runtime;
        Clock = new NetworkTime(() => runtime.Time.RealNow);
        runtime.Loop.On(FramePhase.Messages, Receive);
        runtime.Loop.On(FramePhase.LateUpdate, Send, order: 1000);
    }

    private ITransport FindTransport()
    {
        if (_runtime.Find<ITransport>() is { } given)
            return given;

        var made = new FallbackTransport();
        _runtime.Set<ITransport>(made);
        return made;
    }

    private void Receive()
    {
        _transport?.Poll();
        _runtime.Get<NetworkServer>().Receive();
        _runtime.Get<NetworkClient>().Receive();
    }

    private void Send()
    {
        _runtime.Get<NetworkServer>().SendChanges();
        _runtime.Get<NetworkClient>().SendPing();
        _transport?.Flush();
    }
}
