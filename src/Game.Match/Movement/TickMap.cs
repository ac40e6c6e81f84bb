namespace Game.Match.Movement;

/// <summary>Values by tick, for the ticks that movement looks back and ahead; older ones give way by themselves.</summary>
internal sealed class TickMap<T> where T : struct
{
    private const int Size = 256;

    private readonly Entry[] _entries = new Entry[Size];

    public TickMap() => Clear();

    /// <summary>Adds to the value of a tick, which starts as the type's default.</summary>
    public ref T this[int tick]
    {
        get
        {
            ref var entry = ref EntryOf(tick);
            if (entry.Tick != tick)
                entry = new Entry { Tick = tick };

            return ref entry.Value;
        }
    }

    public bool Contains(int tick) => EntryOf(tick).Tick == tick;

    public bool TryGet(int tick, out T value)
    {
        ref var entry = ref EntryOf(tick);
        var isThere = entry.Tick == tick;
        value = isThere ? entry.Value : default;
        return isThere;
    }

    public void Remove(int tick)
    {
        ref var entry = ref EntryOf(tick);
        if (entry.Tick == tick)
            entry.Tick = int.MinValue;
    }

    public void Clear() => Array.Fill(_entries, new Entry { Tick = int.MinValue });

    private ref Entry EntryOf(int tick) => ref _entries[tick & (Size - 1)];

    private struct Entry
    {
        public int Tick;
        public T Value;
    }
}
