/*
 * Takes in what clients send: OnData gets messages from the transport, Receive those of the local
 * client. Both end in the private Receive, which loads the shared reader and lets Handle choose by
 * the first byte. Whatever a handler throws is caught there and counts as a refusal of that
 * message, so handlers reject input by throwing.
 */
namespace Engine.Network;

public sealed partial class NetworkServer
{
    /// <summary>
    /// Shared by all messages and reset for each, so a handler must finish reading before it
    /// returns.
    /// </summary>
    private readonly NetworkReader _reader = new() { FiniteOnly = true };
    private Action<ArraySegment<byte>>? _receiveLocal;

    /// <summary>Handles the messages of the client inside this program, after those of all other clients.</summary>
    internal void Receive()
    {
        SendAwayWhoTookTooLong();
        // The delegate is created once but looks up LocalConnection at each call, so it stays
        // valid when that changes. These messages bypass the allowance checked in OnData.
        if (LocalConnection != null)
            LocalInbox.Deliver(_receiveLocal ??= data => Receive(LocalConnection, 0, data));
    }

    private void OnData(int id, int channel, ArraySegment<byte> data)
    {
        // SendAway clears IsConnected, so messages that still arrive afterwards are dropped here.
        if (!_connections.TryGetValue(id, out var connection) || !connection.IsConnected)
            return;

        if (connection.Admit(data.Count, _runtime.Time.UnscaledNow))
        {
            Receive(connection, channel, data);
            return;
        }

        // Only the log entry is limited; the client is sent away either way.
        if (_session.MayLogRefusal())
            Log.Error($"{connection.Address} floods the server and is sent away.");

        SendAway(connection);
    }

    /// <summary>Handles one message. An invalid message is refused and affects nothing else.</summary>
    private void Receive(NetworkConnection? connection, int channel, ArraySegment<byte> data)
    {
        if (connection is not { IsConnected: true })
            return;

        _reader.Reset(data);
        try
        {
            Handle(connection, channel);
        }
        catch (Exception exception)
        {
            connection.Refuse(exception);
        }
    }

    private void Handle(NetworkConnection connection, int channel)
    {
        var kind = (MessageKind)_reader.ReadByte();
        switch (kind)
        {
            case MessageKind.Record:
                HandleRecord(connection);
                break;
            case MessageKind.Call:
                HandleCall(connection);
                break;
            case MessageKind.Ping:
                using (var pong = _session.Writers.Rent())
                {
                    pong.WriteByte((byte)MessageKind.Pong);
                    _session.Clock.AnswerPing(_reader, pong);
                    connection.Transmit(channel, pong.WrittenSegment);
                }

                break;
            case MessageKind.ComponentRequest:
                // Arguments are evaluated from left to right, so the two numbers are read in the
                // order in which they were sent.
                AnswerComponentRequest(connection, _reader.ReadPackedUInt32(), _reader.ReadPackedUInt32());
                break;
            default:
                throw new WireException($"Clients do not send messages of kind {(byte)kind}.");
        }
    }

    private void HandleRecord(NetworkConnection connection)
    {
        var start = _reader.Position;
        var isReadyMessage = _reader.ReadUInt32() == StableHash.Of(typeof(ReadyMessage));
        // Comes before the handlers, so that they find the connection ready, unless it still waits
        // for admission.
        if (isReadyMessage)
            SetReady(connection);

        // The handlers read the type's hash themselves, so the reader returns to it. A ready
        // message needs no handler, as it has already taken effect.
        _reader.Rewind(start);
        if (!_handlers.Receive(connection, _reader) && !isReadyMessage)
            throw new WireException("Nobody waits for a message of this type.");
    }

    /// <summary>Handles a remote call, which only the owner of an object may make.</summary>
    private void HandleCall(NetworkConnection connection)
    {
        var netId = _reader.ReadPackedUInt32();
        var slot = _reader.ReadPackedUInt32();
        var call = _reader.ReadUInt32();
        // The object may have been destroyed or lost its owner while the call was on its way, for example when a player dies.
        if (Find(netId) is not { Connection: not null } identity || identity.InSlot(slot) is not { } behaviour)
            return;

        if (identity.Connection != connection)
            throw new WireException($"{connection.Address} does not own {identity.Name} and cannot call it.");

        if (!behaviour.Receive(call, new RemoteCallArrival(connection, atServer: true), _reader))
            throw new WireException($"{behaviour.GetType().Name} has no call {call:x8}.");
    }
}
