using System.Numerics;

namespace Engine.Network;

/// <summary>The way to the other side, as the server sees each client and a client its server.</summary>
public abstract partial class NetworkConnection
{
    [Dependency] private partial NetworkSession Session { get; }

    private uint _refusals;
    private MessageAllowance _allowance;

    /// <summary>A number of its own on this server; 0 for the client inside the host.</summary>
    public int Id { get; private protected init; }

    public abstract string Address { get; }

    /// <summary>True until the connection ends.</summary>
    public bool IsConnected { get; internal set; } = true;

    /// <summary>The client has said that it can receive objects.</summary>
    public bool IsReady { get; internal set; }

    /// <summary>The client may observe objects; see <see cref="NetworkServer.Admit"/>.</summary>
    internal bool IsAdmitted { get; set; }

    /// <summary>Until when the client may stay without being admitted.</summary>
    internal double PatienceEnds { get; set; }

    /// <inheritdoc cref="Strangers.GetOrigin"/>
    public virtual string Origin => Address;

    /// <summary>The client asked for objects before it was admitted.</summary>
    internal bool IsWaiting { get; set; }

    /// <summary>The client's player object.</summary>
    public NetworkIdentity? Player { get; internal set; }

    /// <summary>Leads to the client or server inside this program.</summary>
    public virtual bool IsLocal => false;

    /// <summary>This end is a client, whose messages are smaller.</summary>
    private protected virtual bool IsToServer => false;

    /// <summary>The objects that this client observes.</summary>
    internal HashSet<NetworkIdentity> Observed { get; } = [];

    /// <summary>Changes of objects that leave together.</summary>
    internal NetworkWriter Changes { get; } = new();

    /// <summary>Sends a record to its handler at the other end; false when it cannot leave.</summary>
    public bool Send<T>(in T message, int channel = 0) where T : IWireRecord<T>
    {
        using var writer = Session.Writers.Rent();
        MessageHandlers.Write(writer, message);
        return Transmit(channel, writer.WrittenSegment);
    }

    /// <summary>Ends the connection after what was sent.</summary>
    public abstract void Disconnect();

    /// <summary>Sends one message; changes that were collected before it leave first, so that everything reliable stays in order.</summary>
    internal bool Transmit(int channel, ArraySegment<byte> message)
    {
        if (channel == 0)
            SendChanges();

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

    /// <summary>Counts work that a client's message caused as so many messages more. Who causes more than anybody who plays is sent away.</summary>
    public void Charge(int messages) => _allowance.Charge(messages);

    /// <summary>Counts a message that arrived; false for one that only floods this end.</summary>
    internal bool Admit(int size, double now) => _allowance.Count(size, now);

    /// <summary>Notes that a message was thrown away. A peer that sends nothing else must not fill the log.</summary>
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
