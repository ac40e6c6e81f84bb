using System.ComponentModel;

namespace Engine.Network;

public abstract partial class NetworkBehaviour
{
    internal bool Receive(uint call, RemoteCallArrival arrival, NetworkReader reader) => InvokeCall(call, arrival, reader);

    /// <summary>Runs a received call; false when the class has no such call. The overrides are generated.</summary>
    [EditorBrowsable(EditorBrowsableState.Never)]
    protected virtual bool InvokeCall(uint call, RemoteCallArrival arrival, NetworkReader reader) => false;

    /// <summary>Starts a call to all observers; null when there are none.</summary>
    [EditorBrowsable(EditorBrowsableState.Never)]
    protected NetworkWriter? BeginClientCall(uint call, string signature) =>
        IsOnServer(signature) && Identity.Observers.Count > 0 ? BeginCall(call) : null;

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
