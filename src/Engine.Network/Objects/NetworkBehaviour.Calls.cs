using System.ComponentModel;

namespace Engine.Network;

public abstract partial class NetworkBehaviour
{
    /// <summary>On the server, the latest of each lasting call that has not been ended, with its channel.</summary>
    private Dictionary<uint, (int Channel, byte[] Data)>? _lasting;

    /// <summary>Sends the lasting calls to a new observer.</summary>
    internal void RepeatCalls(NetworkConnection observer)
    {
        if (_lasting == null)
            return;

        foreach (var (channel, data) in _lasting.Values)
            observer.Transmit(channel, data);
    }

    internal bool Receive(uint call, RemoteCallArrival arrival, NetworkReader reader) => InvokeCall(call, arrival, reader);

    /// <summary>Runs a received call; false when the class has no such call. The overrides are generated.</summary>
    [EditorBrowsable(EditorBrowsableState.Never)]
    protected virtual bool InvokeCall(uint call, RemoteCallArrival arrival, NetworkReader reader) => false;

    /// <summary>Starts a call to all observers; null when nobody will receive it.</summary>
    [EditorBrowsable(EditorBrowsableState.Never)]
    protected NetworkWriter? BeginClientCall(uint call, string signature, bool lasts = false) =>
        IsOnServer(signature) && (lasts || Identity.Observers.Count > 0) ? BeginCall(call) : null;

    /// <summary>Keeps a call for later observers; see <see cref="ClientCallAttribute.LastsUntil"/>.</summary>
    [EditorBrowsable(EditorBrowsableState.Never)]
    protected void KeepCall(uint call, NetworkWriter writer, int channel) => (_lasting ??= [])[call] = (channel, writer.WrittenSegment.ToArray());

    [EditorBrowsable(EditorBrowsableState.Never)]
    protected void EndCall(uint call) => _lasting?.Remove(call);

    [EditorBrowsable(EditorBrowsableState.Never)]
    protected void SendClientCall(NetworkWriter writer, int channel, bool isForViewers = false)
    {
        using (writer)
        {
            foreach (var observer in Identity.Observers)
            {
                if (!isForViewers || !Identity.IsUnseenBy(observer))
                    observer.Transmit(channel, writer.WrittenSegment);
            }
        }
    }

    /// <summary>Starts a call to one client, by default the owner; null when there is no such client.</summary>
    [EditorBrowsable(EditorBrowsableState.Never)]
    protected NetworkWriter? BeginTargetCall(uint call, string signature, NetworkConnection? target) =>
        IsOnServer(signature) && (target ?? Connection) != null ? BeginCall(call) : null;

    [EditorBrowsable(EditorBrowsableState.Never)]
    protected void SendTargetCall(NetworkWriter writer, int channel, NetworkConnection? target)
    {
        using (writer)
            (target ?? Connection)?.Transmit(channel, writer.WrittenSegment);
    }

    /// <summary>Starts a call to the server; null, with an entry in the log, if this client may not call.</summary>
    [EditorBrowsable(EditorBrowsableState.Never)]
    protected NetworkWriter? BeginServerCall(uint call, string signature)
    {
        if (Client.IsConnected && Slot >= 0 && FindIdentity() is { IsOwned: true })
            return BeginCall(call);

        Log.Warning($"Command '{signature}' called {(Client.IsConnected ? "on an object that this client does not own" : "without a server")}");
        return null;
    }

    [EditorBrowsable(EditorBrowsableState.Never)]
    protected static void SendServerCall(NetworkWriter writer, int channel)
    {
        using (writer)
            Client.Connection?.Transmit(channel, writer.WrittenSegment);
    }

    private bool IsOnServer(string signature)
    {
        if (!Server.IsActive)
            NetworkGuard.WarnServerOnly(signature);

        if (!IsServer)
            return false;

        // The component was attached in this frame: its observers must learn of it before the call.
        if (Slot < 0)
            Server.ShowNewComponents(Identity);

        return Slot >= 0;
    }

    private NetworkWriter BeginCall(uint call)
    {
        var writer = Session.Writers.Rent();
        writer.WriteByte((byte)MessageKind.Call);
        writer.WritePackedUInt32(NetId);
        writer.WritePackedUInt32((uint)Slot);
        writer.WriteUInt32(call);
        return writer;
    }
}
