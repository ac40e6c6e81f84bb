/*
 * Takes in what the server sends and routes each message by its leading kind byte. Messages from a
 * remote server enter OnData through the transport event that Begin subscribes to; on a host,
 * Receive empties the local inbox into the same method. OnData resets one shared reader and Handle
 * reads on from it, so messages have to be handled one after another. Calls that arrive too early
 * are kept and go through OnData again from a later Receive.
 */
namespace Engine.Network;

public sealed partial class NetworkClient
{
    private readonly NetworkReader _reader = new();
    /// <summary>
    /// A second reader, because Apply runs while ReadChanges is still in the middle of the message
    /// in _reader.
    /// </summary>
    private readonly NetworkReader _state = new();
    private readonly EarlyCalls _earlyCalls = new();
    private Action<ArraySegment<byte>>? _receiveLocal;
    private Action<int, ArraySegment<byte>>? _receive;
    private Func<uint, NetworkIdentity?>? _find;

    internal void Receive()
    {
        if (Connection is { IsLocal: true })
            _inbox.Deliver(_receiveLocal ??= data => OnData(0, data));

        // Runs before the kept calls are tried, so that these can meet the components it has
        // found.
        FindLateComponents();
        DeliverEarlyCalls();
    }

    private void DeliverEarlyCalls() => _earlyCalls.Deliver(_find ??= _session.Find, _receive ??= OnData);

    internal void SendPing()
    {
        // A host has a LocalConnection here, so it sends no pings.
        if (Connection is not ServerConnection { IsConnected: true } connection)
            return;

        using var ping = _session.Writers.Rent();
        ping.WriteByte((byte)MessageKind.Ping);
        if (_session.Clock.TryWritePing(ping))
            connection.Transmit(1, ping.WrittenSegment);
    }

    private void OnData(int channel, ArraySegment<byte> data)
    {
        // Data that comes before OnConnected or after Forget finds no connection and is dropped.
        if (Connection is not { } connection)
            return;

        _reader.Reset(data);
        try
        {
            Handle(connection, channel, data);
        }
        catch (WireException exception)
        {
            // A malformed message is held against the connection, whereas other exceptions, for
            // example from a message handler, are only logged.
            connection.Refuse(exception);
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
        }
    }

    private void Handle(NetworkConnection connection, int channel, ArraySegment<byte> data)
    {
        var kind = (MessageKind)_reader.ReadByte();
        switch (kind)
        {
            case MessageKind.Record:
                if (!_handlers.Receive(connection, _reader))
                    throw new WireException("Nobody waits for a message of this type.");

                break;
            case MessageKind.Call:
                HandleCall(connection, channel, data);
                break;
            case MessageKind.Pong:
                _session.Clock.ReadPong(_reader);
                break;
            case MessageKind.State:
                ReadChanges();
                break;
            case MessageKind.Component:
                if (Find(_reader.ReadPackedUInt32()) is { } owner)
                    ReadComponent(owner);

                break;
            case MessageKind.Spawn:
                ReadSpawn();
                break;
            case MessageKind.SpawnStarted:
                // Forget resets this flag too, so a connection lost before SpawnFinished does not
                // leave it set for the next one.
                _isStarting = true;
                break;
            case MessageKind.SpawnFinished:
                FinishStart();
                break;
            case MessageKind.Unspawn:
                UnspawnStarted(_reader.ReadPackedUInt32());
                break;
            case MessageKind.Owner:
                if (Find(_reader.ReadPackedUInt32()) is { } changed)
                    SetOwnership(changed, (Ownership)_reader.ReadByte());

                break;
            default:
                throw new WireException($"Servers do not send messages of kind {(byte)kind}.");
        }
    }

    private void HandleCall(NetworkConnection connection, int channel, ArraySegment<byte> data)
    {
        var netId = _reader.ReadPackedUInt32();
        var slot = _reader.ReadPackedUInt32();
        var call = _reader.ReadUInt32();
        var behaviour = _session.Find(netId)?.InSlot(slot);
        var canWait = NetworkChannels.IsReliable(channel);
        // An unreliable call runs now or is dropped. A reliable one must also keep its order: if
        // call A waits for a component that has since become ready, call B for the same slot finds
        // Has true and waits behind A instead of overtaking it.
        if (behaviour.Exists() && (!canWait || (behaviour.IsReady && !_earlyCalls.Has(netId, slot))))
        {
            if (!behaviour.Receive(call, new RemoteCallArrival(connection, atServer: false), _reader))
                throw new WireException($"{behaviour.GetType().Name} has no call {call:x8}.");
        }
        else if (canWait && (behaviour.Exists() || !connection.IsLocal))
        {
            // Keeps the message from its kind byte on, because OnData will read it from the start
            // again. On a host, a call for a missing component is dropped instead.
            _earlyCalls.Keep(netId, slot, data, _runtime.Time.UnscaledNow);
        }
    }

    private void ReadChanges()
    {
        while (_reader.Remaining > 0)
        {
            var netId = _reader.ReadPackedUInt32();
            var slot = _reader.ReadPackedUInt32();
            // Taken out before the lookup, so that the reader stands at the next entry even if the
            // object is unknown or its component throws.
            var state = _reader.ReadSegmentWithSize();
            if (Find(netId) is { } identity && identity.InSlot(slot) is { } behaviour)
                Apply(behaviour, state, isWhole: false);
        }
    }

    /// <summary>Reads a component's state. An exception in one component does not affect the others.</summary>
    private void Apply(NetworkBehaviour behaviour, ArraySegment<byte> state, bool isWhole)
    {
        _state.Reset(state);
        try
        {
            behaviour.OnDeserialize(_state, isWhole);
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
        }
    }
}
