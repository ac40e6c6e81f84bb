using System.ComponentModel;

namespace Engine.Network;

public abstract partial class NetworkBehaviour
{
    /// <summary>On the server, the latest of each lasting call that has not been ended, in the order in which they were made.</summary>
    private List<LastingCall>? _lasting;

    /// <summary>Sends the lasting calls to a client that begins to observe the object.</summary>
    internal void RepeatCalls(NetworkConnection observer)
    {
        for (var i = 0; i < _lasting?.Count; i++)
        {
            var call = _lasting[i];
            observer.Transmit(call.Channel, call.Message.WrittenSegment);
            _lasting[i] = call with { IsOnHost = call.IsOnHost || observer.IsLocal };
        }
    }

    internal void ForgetCalls()
    {
        while (_lasting is [.., var last])
            EndCall(last.Id);
    }

    internal bool Receive(uint call, RemoteCallArrival arrival, NetworkReader reader) => InvokeCall(call, arrival, reader);

    /// <summary>Runs a received call; false when the class has no such call. The overrides are generated.</summary>
    [EditorBrowsable(EditorBrowsableState.Never)]
    protected virtual bool InvokeCall(uint call, RemoteCallArrival arrival, NetworkReader reader) => false;

    /// <summary>Starts a call to all observers; null when nobody will receive it.</summary>
    /// <param name="call">The call's id.</param>
    /// <param name="signature">The call's signature for the log.</param>
    /// <param name="isNeeded">Whether the call is needed even without observers.</param>
    [EditorBrowsable(EditorBrowsableState.Never)]
    protected NetworkWriter? BeginClientCall(uint call, string signature, bool isNeeded = false) =>
        IsOnServer(signature) && (isNeeded || Identity.Observers.Count > 0) ? BeginCall(call) : null;

    /// <summary>Keeps a lasting call for later observers; see <see cref="ClientCallAttribute.LastsUntil"/>.</summary>
    [EditorBrowsable(EditorBrowsableState.Never)]
    protected void KeepCall(uint call, NetworkWriter writer, int channel)
    {
        var isOnHost = EndCall(call) || (Server.LocalConnection is { } host && Identity.Observers.Contains(host));
        var message = Session.Writers.Rent();
        message.WriteBytes(writer.Written);
        (_lasting ??= []).Add(new LastingCall(call, channel, message, isOnHost));
    }

    /// <summary>Forgets a lasting call; true if the client of a host shows it.</summary>
    [EditorBrowsable(EditorBrowsableState.Never)]
    protected bool EndCall(uint call)
    {
        for (var i = 0; i < _lasting?.Count; i++)
        {
            var ended = _lasting[i];
            if (ended.Id != call)
                continue;

            ended.Message.Dispose();
            _lasting.RemoveAt(i);
            return ended.IsOnHost;
        }

        return false;
    }

    /// <param name="writer">The call.</param>
    /// <param name="channel">The channel.</param>
    /// <param name="isForViewers">See <see cref="ClientCallAttribute.IsForViewers"/>.</param>
    /// <param name="isForHost">
    /// Whether the client of a host needs the call even if it does not observe the object now, because it keeps objects with their looks.
    /// </param>
    [EditorBrowsable(EditorBrowsableState.Never)]
    protected void SendClientCall(NetworkWriter writer, int channel, bool isForViewers = false, bool isForHost = false)
    {
        using (writer)
        {
            foreach (var observer in Identity.Observers)
            {
                if (!isForViewers || !Identity.IsUnseenBy(observer))
                    observer.Transmit(channel, writer.WrittenSegment);
            }

            if (isForHost && Server.LocalConnection is { } host && !Identity.Observers.Contains(host))
                host.Transmit(channel, writer.WrittenSegment);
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

    /// <param name="Id">The call's id.</param>
    /// <param name="Channel">The channel of the call, which its end uses, too.</param>
    /// <param name="Message">The whole message.</param>
    /// <param name="IsOnHost">Whether the client of a host has received the call.</param>
    private readonly record struct LastingCall(uint Id, int Channel, NetworkWriter Message, bool IsOnHost);
}
