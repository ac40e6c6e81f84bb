using Game.Platform.Collections;

namespace Game.Match.Simulation;

/// <summary>The observers of a match's ticks or frames. Paused ones are skipped without touching them.</summary>
/// <param name="call">The method to call on each observer.</param>
/// <param name="name">The name in the profiler.</param>
/// <remarks>Most objects of a match have nothing to do in most ticks. Calling all of them would cost a server more than the others' work.</remarks>
internal sealed class ObserverList<T>(Action<T> call, string name) where T : class
{
    private readonly FastUnorderedList<Entry> _entries = new();
    private int _running = int.MaxValue;

    public void Add(T observer) => _entries.Add(new Entry(observer));

    public void Remove(T observer) => _entries.Remove(new Entry(observer));

    public void Clear() => _entries.Clear();

    /// <summary>Pauses the observer that is being called, until a time.</summary>
    public void Rest(T observer, double until)
    {
        if (_running < _entries.Count && ReferenceEquals(_entries[_running].Observer, observer))
            _entries[_running].RestsUntil = until;
    }

    /// <summary>Ends the pause of an observer.</summary>
    public void Wake(T observer)
    {
        for (var i = 0; i < _entries.Count; i++)
        {
            if (ReferenceEquals(_entries[i].Observer, observer))
                _entries[i].RestsUntil = 0;
        }
    }

    /// <summary>Calls all observers that are not paused; false when the match ended meanwhile.</summary>
    public bool Run(double now, GameLoop loop)
    {
        var profiler = Runtime.Current.Profiler;

        // Locked, because a match that ends clears the list.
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
