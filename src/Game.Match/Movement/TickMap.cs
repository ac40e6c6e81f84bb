using System.Buffers;

namespace Game.Match.Movement;

/// <summary>A ring buffer of values by tick, for the past and future ticks that movement needs. New ticks overwrite old ones.</summary>
/// <remarks>The buffers come from an array pool, as creatures are spawned and destroyed throughout a match.</remarks>
internal sealed class TickMap<T> : IDisposable where T : struct
{
    private const int Size = 256;

    private Entry[]? _entries;

    /// <summary>The value of a tick; the type's default for a new one.</summary>
    public ref T this[int tick]
    {
        get
        {
            ref var entry = ref (_entries ??= Rent())[Slot(tick)];
            if (entry.Tick != tick)
                entry = new Entry { Tick = tick };

            return ref entry.Value;
        }
    }

    public bool Contains(int tick) => _entries is { } entries && entries[Slot(tick)].Tick == tick;

    public bool TryGet(int tick, out T value)
    {
        var isThere = Contains(tick);
        value = isThere ? _entries![Slot(tick)].Value : default;
        return isThere;
    }

    public void Remove(int tick)
    {
        if (Contains(tick))
            _entries![Slot(tick)].Tick = int.MinValue;
    }

    public void Clear()
    {
        if (_entries is { } entries)
            Empty(entries);
    }

    public void Dispose()
    {
        if (_entries is { } entries)
            ArrayPool<Entry>.Shared.Return(entries);

        _entries = null;
    }

    private static Entry[] Rent()
    {
        var entries = ArrayPool<Entry>.Shared.Rent(Size);
        Empty(entries);
        return entries;
    }

    private static void Empty(Entry[] entries) => Array.Fill(entries, new Entry { Tick = int.MinValue });

    private static int Slot(int tick) => tick & (Size - 1);

    private struct Entry
    {
        public int Tick;
        public T Value;
    }
}
