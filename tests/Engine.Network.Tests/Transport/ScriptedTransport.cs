/*
 * Lets a test decide when a connection attempt fails, without a network. The client's side only
 * records the ports it is asked to connect to and never connects; Fail then raises the errors and
 * the disconnection on it. The base class gets this client's side together with a real UDP
 * server's side.
 */
namespace Engine.Network.Tests.Transport;

/// <summary>A transport whose connection attempts fail with several errors at once, whenever the test says so.</summary>
internal sealed class ScriptedTransport : ProtocolTransport
{
    private readonly ClientSide _client;

    public ScriptedTransport()
        : this(new ClientSide())
    {
    }

    /// <summary>
    /// Takes the client's side as a parameter so that the base class and the field share one
    /// instance; otherwise Fail would raise events that nobody hears.
    /// </summary>
    private ScriptedTransport(ClientSide client)
        : base(ConnectionProtocol.UDP, client, new UdpServerTransport()) => _client = client;

    public List<ushort> PortsTried => _client.PortsTried;

    public void Fail() => _client.Fail();

    private sealed class ClientSide : IClientTransport
    {
        /// <summary>
        /// This event is never raised, so its accessors keep no handlers.
        /// </summary>
        event Action? IClientTransport.OnClientConnected
        {
            add { }
            remove { }
        }

        event Action<int, ArraySegment<byte>>? IClientTransport.OnClientDataReceived
        {
            add { }
            remove { }
        }

        public event Action<Exception>? OnClientError;

        public event Action? OnClientDisconnected;

        public List<ushort> PortsTried { get; } = [];

        public bool ClientConnected => false;

        public int ClientRtt => 0;

        public int ClientLoss => 0;

        public void Fail()
        {
            OnClientError?.Invoke(new IOException("first"));
            OnClientError?.Invoke(new IOException("second"));
            OnClientDisconnected?.Invoke();
        }

        /// <summary>
        /// The attempt stays open until Fail is called.
        /// </summary>
        public void ClientConnect(string address, ushort port) => PortsTried.Add(port);

        public bool ClientSend(int channelId, ReadOnlySpan<byte> data) => false;

        public void ClientDisconnect()
        {
        }

        public void Poll()
        {
        }

        public void Flush()
        {
        }

        public void Dispose()
        {
        }
    }
}
