using System.Numerics;

namespace Engine.Network;

/// <summary>A connection: on the server to one client, on a client to its server.</summary>
public abstract partial class NetworkConnection
{
    [Dependency] private partial NetworkSession Session { get; }

    private uint _refusals;
    private MessageAllowance _allowance;

    /// <summary>A unique number on this server; 0 for the client inside the host.</summary>
    public int Id { get; private protected init; }

    public abstract string Address { get; }

    /// <summary>True until the connection ends.</summary>
    public bool IsConnected { get; internal set; } = true;

    /// <summary>Whether the client has reported that it can receive objects.</summary>
    public bool IsReady { get; internal set; }

    /// <summary>Whether the client may observe objects; see <see cref="NetworkServer.Admit"/>.</summary>
    internal bool IsAdmitted { get; set; }

    /// <summary>The time until which the client may stay connected without being admitted.</summary>
    internal double PatienceEnds { get; set; }

    /// <inheritdoc cref="Strangers.GetOrigin"/>
    public virtual string Origin => Address;

    /// <summary>Whether the client has requested objects before it was admitted.</summary>
    internal bool IsWaiting { get; set; }

    /// <summary>The client's player object.</summary>
    public NetworkIdentity? Player { get; internal set; }

    /// <summary>Whether the other side runs inside this program (host).</summary>
    public virtual bool IsLocal => false;

    /// <summary>Whether the other side is the server, which accepts only smaller messages.</summary>
    private protected virtual bool IsToServer => false;

    /// <summary>The objects that this client observes.</summary>
    internal HashSet<NetworkIdentity> Observed { get; } = [];

    /// <summary>Changes of objects, collected to be sent together.</summary>
    internal NetworkWriter Changes { get; } = new();

    /// <summary>Sends a record to its handler on the other side; false when it cannot be sent.</summary>
    public bool Send<T>(in T message, int channel = 0) where T : IWireRecord<T>
    {
        using var writer = Session.Writers.Rent();
        MessageHandlers.Write(writer, message);
        return Transmit(channel, writer.WrittenSegment);
    }

    /// <summary>Ends the connection after everything sent before has been delivered.</summary>
    public abstract void Disconnect();

    /// <summary>Sends one message. All reliable ones share one order, also with collected changes, as calls depend on objects and values.</summary>
    internal bool Transmit(int channel, ArraySegment<byte> message)
    {
        if (NetworkChannels.IsReliable(channel))
        {
            SendChanges();
            channel = 0;
        }

        return IsConnected && Fits(channel, message.Count) && Carry(channel, message);
    }

    internal void SendChanges()
    {
        if (Changes.Length == 0)
            return;

        if (IsConnected && Fits(0, Changes.Length))
            Carry(0, Changes.WrittenSegment);

        Changes.Clear();
    }

    /// <summary>
    /// Counts work that a client's message has caused, as a number of messages. A client that causes more than any normal player is
    /// disconnected.
    /// </summary>
    public void Charge(int messages) => _allowance.Charge(messages);

    /// <summary>Counts a received message; false if the peer sends too many.</summary>
    internal bool Admit(int size, double now) => _allowance.Count(size, now);

    /// <summary>
    /// Counts a refused message, and logs it only for the 1st, 2nd, 4th, 8th … one, because a peer could otherwise fill the log.
    /// </summary>
    internal void Refuse(string reason)
    {
        if (CountRefusal())
            Report(reason);
    }

    /// <inheritdoc cref="Refuse(string)"/>
    internal void Refuse(Exception exception)
    {
        if (CountRefusal())
            Report(exception is WireException ? $"A message was refused: {exception.Message}" : $"A message failed: {exception}");
    }

    private bool CountRefusal()
    {
        _allowance.CountRefusal();
        return BitOperations.IsPow2(++_refusals) && Session.MayLogRefusal();
    }

    private void Report(string reason) =>
        Log.Error(_refusals == 1 ? reason : $"{reason} ({_refusals} messages of {Address} refused so far)");

    private bool Fits(int channel, int size)
    {
        if (size <= TransportLimits.MessageSize(channel, IsToServer))
            return true;

        Log.Error($"A message of {size} bytes is too large for channel {channel} and was not sent.");
        return false;
    }

    private protected abstract bool Carry(int channel, ArraySegment<byte> message);
}
