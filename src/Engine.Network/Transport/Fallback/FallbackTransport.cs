/*
 * Presents a set of transports as a single ITransport. The constructor subscribes to their client
 * and server events once, for the lifetime of the object, and Find maps a protocol to its
 * transport. Poll lets each transport raise its events and only then lets the client side react to
 * a failed attempt. Connection ids carry the protocol in their upper part, so no table is needed
 * to route a call.
 */
namespace Engine.Network;

/// <summary>Combines several protocols: a client uses the first one that the network allows, a server offers all at once.</summary>
/// <remarks>The connection ids of a server show the protocol: each one has a block of <see cref="MaxIdsPerTransport"/> ids.</remarks>
public sealed partial class FallbackTransport : ITransport
{
    private const int MaxIdsPerTransport = 100_000_000;

    private readonly (ConnectionProtocol Protocol, ITransport Transport)[] _transports;

    /// <summary>Uses UDP and TCP.</summary>
    public FallbackTransport()
        : this((ConnectionProtocol.UDP, new UdpTransport()), (ConnectionProtocol.TCP, new TcpTransport()))
    {
    }

    public FallbackTransport(params (ConnectionProtocol Protocol, ITransport Transport)[] transports)
    {
        // At least one transport is required; without any, ServerActive would be true and
        // GetMaxPacketSize would return int.MaxValue.
        ArgumentOutOfRangeException.ThrowIfZero(transports.Length);
        _transports = transports;
        foreach (var (protocol, transport) in transports)
        {
            ListenToClient(protocol, transport);
            ListenToServer(protocol, transport);
        }
    }

    /// <summary>
    /// UDP is 1, so its connection 7 becomes 100,000,007. ToBaseId and ToTransportId undo this only
    /// for base ids from 0 to 99,999,999; a larger one would fall into the next protocol's block.
    /// </summary>
    public static int FromBaseId(ConnectionProtocol transportId, int connectionId) =>
        (int)transportId * MaxIdsPerTransport + connectionId;

    public static int ToBaseId(int connectionId) => connectionId % MaxIdsPerTransport;

    public static ConnectionProtocol ToTransportId(int connectionId) => (ConnectionProtocol)(connectionId / MaxIdsPerTransport);

    public int GetMaxPacketSize(int channelId)
    {
        // The smallest limit applies, so that a message fits whichever protocol carries it.
        var smallest = int.MaxValue;
        foreach (var (_, transport) in _transports)
            smallest = Math.Min(smallest, transport.GetMaxPacketSize(channelId));

        return smallest;
    }

    public void Poll()
    {
        foreach (var (_, transport) in _transports)
            transport.Poll();

        // Must follow the loop, so that a new attempt does not start among the events of the
        // failed one.
        MoveOnAfterFailure();
    }

    public void Flush()
    {
        foreach (var (_, transport) in _transports)
            transport.Flush();
    }

    public void Dispose()
    {
        foreach (var (_, transport) in _transports)
            transport.Dispose();
    }

    public override string ToString() => string.Join('\n', _transports.Select(each => each.Transport.ToString()));

    private ITransport? Find(ConnectionProtocol protocol)
    {
        foreach (var (known, transport) in _transports)
        {
            if (known == protocol)
                return transport;
        }

        // Reached for NONE when no transport is registered under it, which is how callers learn
        // that there is no current endpoint.
        return null;
    }
}
