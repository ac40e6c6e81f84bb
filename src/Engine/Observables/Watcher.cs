namespace Engine;

/// <summary>Reads observable state, and is notified when any part of it changes.</summary>
public abstract class Watcher
{
    [ThreadStatic] private static Watcher? _current;

    private readonly List<Changes> _read = [];
    private int _place;

    /// <summary>The watcher that is reading on this thread.</summary>
    internal static Watcher? Current => _current;

    /// <summary>Whether changes that only depend on the time are reported every few seconds instead of at once.</summary>
    internal virtual bool IsPatient => false;

    /// <summary>Whether the result of the watcher is no longer needed.</summary>
    internal virtual bool IsIdle => false;

    /// <summary>True while <see cref="Read"/> runs.</summary>
    internal bool IsReading { get; private set; }

    /// <summary>Reads again, and subscribes to exactly the state that was read this time.</summary>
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

    /// <summary>Ends all subscriptions until the next <see cref="ReadAgain"/>.</summary>
    public void Stop() => Forget(0);

    /// <summary>Reads the state; everything observable that is read inside this call is subscribed to.</summary>
    protected abstract void Read();

    /// <summary>Runs when a part of the state that was read has changed.</summary>
    protected internal abstract void OnChanged();

    /// <summary>
    /// Subscribes to a state that was just read. Most reads repeat the order of the previous one, which then only advances an index.
    /// </summary>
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
