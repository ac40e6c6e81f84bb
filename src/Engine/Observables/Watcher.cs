namespace Engine;

/// <summary>Reads what changes, and hears when it has to read again.</summary>
public abstract class Watcher
{
    [ThreadStatic] private static Watcher? _current;

    private readonly List<Changes> _read = [];
    private int _place;

    /// <summary>The watcher that is reading on this thread.</summary>
    internal static Watcher? Current => _current;

    /// <summary>Hears of the mere passing of time only every few seconds.</summary>
    internal virtual bool IsPatient => false;

    /// <summary>Nobody wants to know what it reads.</summary>
    internal virtual bool IsIdle => false;

    /// <summary>What it hears of is being found out.</summary>
    internal bool IsReading { get; private set; }

    /// <summary>Reads, and from now on hears of exactly what it read this time.</summary>
    public void ReadAgain()
    {
        var outer = _current;
        _current = this;
        _place = 0;
        IsReading = true;
        try
        {
            Read();
        }
        finally
        {
            _current = outer;
            IsReading = false;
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
    internal void Note(Changes changes)
    {
        if (_place < _read.Count && _read[_place] == changes)
        {
            _place++;
            return;
        }

        if (_read.IndexOf(changes, 0, _place) >= 0)
            return;

        Forget(_place);
        _read.Add(changes);
        changes.Add(this);
        _place++;
    }

    private void Forget(int from)
    {
        for (var i = _read.Count - 1; i >= from; i--)
        {
            _read[i].Remove(this);
            _read.RemoveAt(i);
        }
    }
}
