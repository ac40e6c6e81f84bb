/*
 * Finds the handler of a record by a hash of its type, which Write puts in front of the record's
 * fields. Receive expects the caller to have read the kind byte already, as NetworkClient.Handle
 * does. The abstract Handler lets handlers of different record types share one dictionary, and
 * Handler<T> reads the typed record.
 */
namespace Engine.Network;

/// <summary>The message handlers of the server or the client, one for each record type.</summary>
internal sealed class MessageHandlers
{
    private readonly Dictionary<uint, Handler> _handlers = [];

    public void Set<T>(Action<NetworkConnection, T> handle) where T : IWireRecord<T>
    {
        var id = StableHash.Of(typeof(T));
        // A second handler for the same type replaces the first; only another type with an equal
        // hash is refused, since Receive could not tell the two apart.
        if (_handlers.TryGetValue(id, out var known) && known is not Handler<T>)
            throw new InvalidOperationException($"{typeof(T)} and {known} have the same number; rename one.");

        _handlers[id] = new Handler<T>(handle);
    }

    public bool Remove<T>() where T : IWireRecord<T> => _handlers.Remove(StableHash.Of(typeof(T)));

    public void Clear() => _handlers.Clear();

    /// <summary>Reads a record and calls its handler; false when there is none.</summary>
    public bool Receive(NetworkConnection connection, NetworkReader reader)
    {
        // NetworkClient turns false into a WireException.
        if (!_handlers.TryGetValue(reader.ReadUInt32(), out var handler))
            return false;

        handler.Receive(connection, reader);
        return true;
    }

    public static void Write<T>(NetworkWriter writer, in T message) where T : IWireRecord<T>
    {
        writer.WriteByte((byte)MessageKind.Record);
        writer.WriteUInt32(StableHash.Of(typeof(T)));
        message.Write(writer);
    }

    private abstract class Handler
    {
        public abstract void Receive(NetworkConnection connection, NetworkReader reader);
    }

    private sealed class Handler<T>(Action<NetworkConnection, T> handle) : Handler where T : IWireRecord<T>
    {
        public override void Receive(NetworkConnection connection, NetworkReader reader)
        {
            var message = T.Read(reader);
            // Leftover bytes mean that the sides disagree about the record's layout, so the
            // handler is not called.
            if (reader.Remaining > 0)
                throw new WireException($"{typeof(T).Name} has {reader.Remaining} bytes too many.");

            handle(connection, message);
        }

        /// <summary>
        /// Names the record type in the exception that Set throws.
        /// </summary>
        public override string ToString() => typeof(T).ToString();
    }
}
