/*
 * Holds the entries together with a log of the changes made since the last Flush. The indexer,
 * Remove, Clear and MarkDirty go through Record, which logs the change, notifies the owner and
 * calls Apply. OnSerializeDelta writes that log, and OnDeserializeDelta replays it through Apply
 * without logging it again. OnSerializeAll and OnDeserializeAll carry the whole map. Both codecs
 * must be set, by the constructor or by Use, before anything is written or read.
 */
using System.Collections;
using System.Diagnostics.CodeAnalysis;

namespace Engine.Network;

/// <summary>A map that the server changes; each change is sent to the clients.</summary>
[Reusable]
public sealed partial class SyncMap<TKey, TValue> : ISyncObject, IReadOnlyDictionary<TKey, TValue> where TKey : notnull
{
    private readonly Dictionary<TKey, TValue> _items = [];
    /// <summary>
    /// Kept in order, because several changes can concern one key: setting it and then removing it
    /// must not arrive the other way round.
    /// </summary>
    private readonly List<Change> _changes = [];
    private WireCodec<TKey> _keys;
    private WireCodec<TValue> _values;

    public SyncMap()
    {
    }

    public SyncMap(WireCodec<TKey> keys, WireCodec<TValue> values) => (_keys, _values) = (keys, values);

    /// <summary>Raised after each change, on the server and on clients.</summary>
    public event Action<SyncMapOperation, TKey, TValue>? Changed;

    public int Count => _items.Count;

    public bool IsDirty => _changes.Count > 0;

    public NetworkBehaviour? Owner { private get; set; }

    public IEnumerable<TKey> Keys => _items.Keys;

    public IEnumerable<TValue> Values => _items.Values;

    /// <summary>Setting a value counts as a change even if the value is equal.</summary>
    public TValue this[TKey key]
    {
        get => _items[key];
        // Has to be decided before the value is stored. Apply treats both alike; the difference
        // matters to those who listen to Changed.
        set => Record(_items.ContainsKey(key) ? SyncMapOperation.Set : SyncMapOperation.Add, key, value);
    }

    public bool Remove(TKey key)
    {
        // A missing key is no change: nothing is logged, sent or raised. Otherwise the old value
        // is fetched here, while it is still in the map, for Changed to report.
        if (!_items.TryGetValue(key, out var value))
            return false;

        Record(SyncMapOperation.Remove, key, value);
        return true;
    }

    public void Clear() => Record(SyncMapOperation.Clear, default!, default!);

    /// <summary>Sends a value again after it was changed in place.</summary>
    public void MarkDirty(TKey key) => Record(SyncMapOperation.Dirty, key, _items[key]);

    public bool ContainsKey(TKey key) => _items.ContainsKey(key);

    public bool TryGetValue(TKey key, [MaybeNullWhen(false)] out TValue value) => _items.TryGetValue(key, out value);

    public Dictionary<TKey, TValue>.Enumerator GetEnumerator() => _items.GetEnumerator();

    IEnumerator<KeyValuePair<TKey, TValue>> IEnumerable<KeyValuePair<TKey, TValue>>.GetEnumerator() => GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    public void Flush() => _changes.Clear();

    public void OnSerializeAll(NetworkWriter writer)
    {
        writer.WriteCount(_items.Count);
        foreach (var (key, value) in _items)
        {
            _keys.Write(writer, key);
            _values.Write(writer, value);
        }
    }

    public void OnSerializeDelta(NetworkWriter writer)
    {
        writer.WriteCount(_changes.Count);
        foreach (var change in _changes)
        {
            writer.WriteByte((byte)change.Operation);
            // Clear consists of its operation byte alone, Remove adds the key, and the rest send
            // key and value. OnDeserializeDelta must read by the same rules, or it loses its place
            // in the data.
            if (change.Operation != SyncMapOperation.Clear)
                _keys.Write(writer, change.Key);
            if (change.Operation is not (SyncMapOperation.Clear or SyncMapOperation.Remove))
                _values.Write(writer, change.Value);
        }
    }

    public void OnDeserializeAll(NetworkReader reader)
    {
        // Replaces the content without raising Changed, and drops logged changes, which belonged
        // to the old content.
        _items.Clear();
        _changes.Clear();
        var count = reader.ReadCount();
        for (var i = 0; i < count; i++)
        {
            var key = _keys.Read(reader);
            // Assigning instead of adding means that a repeated key does not throw; its last value
            // wins.
            _items[key] = _values.Read(reader);
        }
    }

    public void OnDeserializeDelta(NetworkReader reader)
    {
        var count = reader.ReadCount();
        for (var i = 0; i < count; i++)
        {
            var operation = (SyncMapOperation)reader.ReadByte();
            // Relies on Dirty being the highest operation, so a new one must be placed before it
            // or this check adapted.
            if (operation > SyncMapOperation.Dirty)
                throw new WireException($"A map knows no operation {operation}.");

            var key = operation == SyncMapOperation.Clear ? default! : _keys.Read(reader);
            var value = default(TValue)!;
            // The value is not sent for Remove, so it is looked up before Apply deletes it. If the
            // key is unknown here, Changed still fires, with the default value.
            if (operation == SyncMapOperation.Remove)
                value = _items.GetValueOrDefault(key)!;
            else if (operation != SyncMapOperation.Clear)
                value = _values.Read(reader);

            Apply(operation, key, value);
        }
    }

    /// <summary>Sets how keys and values are serialised, unless that was given in the constructor.</summary>
    public void Use(WireCodec<TKey> keys, WireCodec<TValue> values)
    {
        // Checking one codec is enough, because the two are set together.
        if (_keys.Write == null)
            (_keys, _values) = (keys, values);
    }

    private void Record(SyncMapOperation operation, TKey key, TValue value)
    {
        // Comes first, so that an exception leaves the map and its log untouched.
        NetworkBehaviour.RequireChangeable(Owner);
        // Clear makes the earlier entries pointless: setting two keys, clearing and setting a
        // third sends two changes, not four.
        if (operation == SyncMapOperation.Clear)
            _changes.Clear();

        _changes.Add(new Change(operation, key, value));
        // A map without an owner still logs the change, but has nobody to notify.
        if (Owner.Exists())
            Owner.NoteChange();

        Apply(operation, key, value);
    }

    private void Apply(SyncMapOperation operation, TKey key, TValue value)
    {
        switch (operation)
        {
            case SyncMapOperation.Clear:
                _items.Clear();
                break;
            case SyncMapOperation.Remove:
                _items.Remove(key);
                break;
            // Add, Set and Dirty all store the value, so a Set for a key that the receiver lacks
            // creates the entry.
            default:
                _items[key] = value;
                break;
        }

        // Follows the change, so handlers find the new content in the map; for Clear, key and
        // value are defaults.
        Changed?.Invoke(operation, key, value);
    }

    private readonly record struct Change(SyncMapOperation Operation, TKey Key, TValue Value);
}
