/*
 * Holds the elements together with a log of the changes made since the last Flush. Local changes
 * go through Record, which logs them, notifies the owner and then calls Apply. OnSerializeDelta
 * writes the log in order, and OnDeserializeDelta replays it on the other side through Apply
 * alone, so receiving logs nothing. OnSerializeAll and OnDeserializeAll transfer the whole content
 * instead. A codec must come from the constructor or from Use before elements are written or read.
 */
using System.Collections;

namespace Engine.Network;

/// <summary>A list that the server changes; each change is sent to the clients.</summary>
[Reusable]
public sealed partial class SyncList<T> : ISyncObject, IReadOnlyList<T>
{
    private readonly List<T> _items = [];
    /// <summary>
    /// Each index is valid only at its place in the log, so the order must be kept: removing the
    /// first two elements of [a, b, c] is logged as two removals at 0.
    /// </summary>
    private readonly List<Change> _changes = [];
    private WireCodec<T> _codec;

    public SyncList()
    {
    }

    public SyncList(WireCodec<T> codec) => _codec = codec;

    /// <summary>Raised after each change, on the server and on clients, with the index and the element.</summary>
    public event Action<SyncListOperation, int, T>? Changed;

    public int Count => _items.Count;

    public bool IsDirty => _changes.Count > 0;

    public NetworkBehaviour? Owner { private get; set; }

    public T this[int index]
    {
        get => _items[index];
        set => Record(SyncListOperation.Set, index, value);
    }

    public void Add(T item) => Record(SyncListOperation.Add, _items.Count, item);

    public void Insert(int index, T item) => Record(SyncListOperation.Insert, index, item);

    /// <summary>
    /// Fetches the element first, both to report it in Changed and so that a wrong index throws
    /// before anything is logged.
    /// </summary>
    public void RemoveAt(int index) => Record(SyncListOperation.Remove, index, _items[index]);

    public bool Remove(T item)
    {
        var index = _items.IndexOf(item);
        if (index >= 0)
            RemoveAt(index);

        return index >= 0;
    }

    public void Clear() => Record(SyncListOperation.Clear, 0, default!);

    /// <summary>Sends an element again after it was changed in place.</summary>
    public void MarkDirty(int index) => Record(SyncListOperation.Dirty, index, _items[index]);

    public int IndexOf(T item) => _items.IndexOf(item);

    public bool Contains(T item) => _items.Contains(item);

    public List<T>.Enumerator GetEnumerator() => _items.GetEnumerator();

    IEnumerator<T> IEnumerable<T>.GetEnumerator() => GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    public void Flush() => _changes.Clear();

    public void OnSerializeAll(NetworkWriter writer)
    {
        writer.WriteCount(_items.Count);
        foreach (var item in _items)
            _codec.Write(writer, item);
    }

    public void OnSerializeDelta(NetworkWriter writer)
    {
        writer.WriteCount(_changes.Count);
        foreach (var change in _changes)
        {
            writer.WriteByte((byte)change.Operation);
            // The reader works out the index of Add and Clear from its own list.
            if (change.Operation is not (SyncListOperation.Add or SyncListOperation.Clear))
                writer.WritePackedUInt32((uint)change.Index);
            // The reader takes a removed element from its own list, so only the index is sent.
            if (change.Operation is not (SyncListOperation.Remove or SyncListOperation.Clear))
                _codec.Write(writer, change.Item);
        }
    }

    public void OnDeserializeAll(NetworkReader reader)
    {
        // Fills the list directly, so Changed is not raised for a full state.
        _items.Clear();
        _changes.Clear();
        var count = reader.ReadCount(smallestElement: 0);
        for (var i = 0; i < count; i++)
            _items.Add(_codec.Read(reader));
    }

    public void OnDeserializeDelta(NetworkReader reader)
    {
        var count = reader.ReadCount();
        for (var i = 0; i < count; i++)
        {
            var operation = (SyncListOperation)reader.ReadByte();
            // The cap keeps the cast from turning negative: 3000000000 becomes 2147483647, which
            // the check below rejects, while a negative index would pass it.
            var index = operation switch
            {
                SyncListOperation.Add => _items.Count,
                SyncListOperation.Clear => 0,
                _ => (int)Math.Min(reader.ReadPackedUInt32(), int.MaxValue),
            };
            // Insert may also point just behind the end: with 3 elements it accepts 0 to 3, the
            // others 0 to 2. For an empty list, last is -1 and even index 0 is refused.
            var last = operation == SyncListOperation.Insert ? _items.Count : _items.Count - 1;
            // Relies on Dirty being the highest operation. Changes of this delta that were applied
            // before the exception stay in the list.
            if (operation > SyncListOperation.Dirty || (index > last && operation is not (SyncListOperation.Add or SyncListOperation.Clear)))
                throw new WireException($"A list of {_items.Count} cannot do {operation} at {index}.");

            var item = operation switch
            {
                SyncListOperation.Clear => default!,
                SyncListOperation.Remove => _items[index],
                _ => _codec.Read(reader),
            };
            Apply(operation, index, item);
        }
    }

    /// <summary>Sets how elements are serialised, unless that was given in the constructor.</summary>
    public void Use(WireCodec<T> codec)
    {
        // A codec that was never set is the default struct, whose Write is null.
        if (_codec.Write == null)
            _codec = codec;
    }

    private void Record(SyncListOperation operation, int index, T item)
    {
        if (operation is not (SyncListOperation.Add or SyncListOperation.Clear))
            ArgumentOutOfRangeException.ThrowIfGreaterThan((uint)index, (uint)(operation == SyncListOperation.Insert ? _items.Count : _items.Count - 1), nameof(index));

        // Comes before the log and the list are touched, so an exception here leaves both as they
        // were.
        NetworkBehaviour.RequireChangeable(Owner);
        // Earlier changes no longer matter once the list is emptied: three Adds, a Clear and an
        // Add leave just Clear and Add in the log.
        if (operation == SyncListOperation.Clear)
            _changes.Clear();

        _changes.Add(new Change(operation, index, item));
        // Without an owner the change is still logged and shows in IsDirty, but nobody is
        // notified.
        if (Owner.Exists())
            Owner.NoteChange();

        Apply(operation, index, item);
    }

    private void Apply(SyncListOperation operation, int index, T item)
    {
        switch (operation)
        {
            case SyncListOperation.Add:
                _items.Add(item);
                break;
            case SyncListOperation.Insert:
                _items.Insert(index, item);
                break;
            case SyncListOperation.Remove:
                _items.RemoveAt(index);
                break;
            case SyncListOperation.Clear:
                _items.Clear();
                break;
            // Set and Dirty both store the element; for Dirty, a client replaces its old copy with
            // the one just read.
            default:
                _items[index] = item;
                break;
        }

        // Raised last, so handlers see the list as it is after the change.
        Changed?.Invoke(operation, index, item);
    }

    private readonly record struct Change(SyncListOperation Operation, int Index, T Item);
}
