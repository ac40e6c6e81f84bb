namespace Engine;

/// <summary>Reads what changes, and hears when it has to read again.</summary>
public abstract class Watcher
{
    [ThreadStatic] private static Watcher? _current;

    private readonly List<Signal> _signals = [];
    private int _place;

    /// <summary>The watcher that is reading on this thread.</summary>
    internal static Watcher? Current => _current;

    /// <summary>Reads, and from now on hears of exactly what it read this time.</summary>
    public void ReadAgain()
    {
        var outer = _current;
        _current = this;
        _place = 0;
        try
        {
            Read();
        }
        finally
        {
            _current = outer;
            Forget(_place);
        }
    }

    /// <summary>Hears of nothing any more, until it reads again.</summary>
    public void Stop() => Forget(0);

    /// <summary>Does the reading; everything that changes and is looked at in here counts.</summary>
    protected abstract void Read();

    /// <summary>Something that was read has changed.</summary>
    protected internal abstract void OnChanged();

    /// <summary>Most readings follow the same way as the last one; then this only counts on.</summary>
    internal void Note(Signal signal)
    {
        if (_place < _signals.Count && _signals[_place] == signal)
        {
            _place++;
            return;
        }

        if (_signals.IndexOf(signal, 0, _place) >= 0)
            return;

        Forget(_place);
        _signals.Add(signal);
        signal.Add(this);
        _place++;
    }

    private void Forget(int from)
    {
        for (var i = _signals.Count - 1; i >= from; i--)
        {
            _signals[i].Remove(this);
            _signals.RemoveAt(i);
        }
    }
}
