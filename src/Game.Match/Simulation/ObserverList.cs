using Game.Platform.Collections;

namespace Game.Match.Simulation;

/// <summary>What takes part in the ticks or frames of a match. Whoever has nothing to do for a while is not even looked at.</summary>
/// <param name="call">What each of them does.</param>
/// <param name="name">How the profiler calls it.</param>
/// <remarks>Most of a match only lies there, and to touch it all would cost a server more than what the rest does.</remarks>
internal sealed class ObserverList<T>(Action<T> call, string name) where T : class
{
    private readonly FastUnorderedList<Entry> _entries = new();
    private int _running = int.MaxValue;

    public void Add(T observer) => _entries.Add(new Entry(observer));

    public void Remove(T observer) => _entries.Remove(new Entry(observer));

    public void Clear() => _entries.Clear();

    /// <summary>Leaves the observer that runs now out until a time.</summary>
    public void Rest(T observer, double until)
    {
        if (_running < _entries.Count && ReferenceEquals(_entries[_running].Observer, observer))
            _entries[_running].RestsUntil = until;
    }

    /// <summary>Ends an observer's rest.</summary>
    public void Wake(T observer)
    {
        for (var i = 0; i < _entries.Count; i++)
        {
            if (ReferenceEquals(_entries[i].Observer, observer))
                _entries[i].RestsUntil = 0;
        }
    }

    /// <summary>Calls all that do not rest; false when the match ended meanwhile.</summary>
    public bool Run(double now, GameLoop loop)
    {
        var profiler = Runtime.Current.Profiler;

        // A match that ends clears the list.
        _entries.Lock();
        for (_running = 0; _running < _entries.Count; _running++)
        {
            var entry = _entries[_running];
            if (entry.RestsUntil > now)
                continue;

            try
            {
                if (profiler.IsRecording)
                    profiler.Call(call, entry.Observer, name);
                else
                    call(entry.Observer);
            }
            catch (Exception exception)
            {
                GameCore.Report(exception);
            }
        }

        _running = int.MaxValue;
        _entries.Unlock();
        return GameCore.Runs(loop);
    }

    private struct Entry(T observer) : IEquatable<Entry>
    {
        public T Observer { get; } = observer;

        public double RestsUntil { get; set; }

        public readonly bool Equals(Entry other) => ReferenceEquals(Observer, other.Observer);

        public override readonly bool Equals(object? other) => other is Entry entry && Equals(entry);

        public override readonly int GetHashCode() => Observer.GetHashCode();
    }
}
