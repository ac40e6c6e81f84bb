namespace Engine;

/// <summary>Knows who read something that changes, and tells them when it did.</summary>
/// <remarks>Whoever keeps state of its own has one: it calls <see cref="Read"/> where the state is given out and <see cref="Raise"/> where it changes.</remarks>
public sealed class Changes
{
    private const int FewestToLookThrough = 8;

    private readonly List<Watcher?> _watchers = [];
    private int _mostWatchers = FewestToLookThrough;
    private int _raising;
    private int _holds;
    private bool _hasGaps;
    private bool _hasNews;

    /// <summary>Somebody wants to hear of the next change.</summary>
    internal bool IsFollowed => _watchers.Exists(static watcher => watcher is { IsIdle: false } or { IsReading: true });

    /// <summary>Lets the watcher that is reading just now hear of the next change.</summary>
    public void Read() => Watcher.Current?.Note(this);

    /// <summary>The same for one that is made when somebody first wants to hear.</summary>
    public static void Read(ref Changes? changes) => Watcher.Current?.Note(changes ??= new Changes());

    /// <summary>Tells everyone who read, in the order in which they came.</summary>
    public void Raise()
    {
        if (_holds > 0)
        {
            _hasNews = true;
            return;
        }

        // Who joins meanwhile has seen the new state.
        var count = _watchers.Count;
        _raising++;
        for (var i = 0; i < count; i++)
            Tell(_watchers[i]);

        if (--_raising == 0 && _hasGaps)
        {
            _watchers.RemoveAll(static watcher => watcher == null);
            _hasGaps = false;
        }
    }

    /// <summary>Keeps changes back until the result is disposed of; those who read then hear of all of them once.</summary>
    public Held Hold()
    {
        _holds++;
        return new Held(this);
    }

    internal void Add(Watcher watcher)
    {
        if (_watchers.Count >= _mostWatchers)
            DismissIdle();

        _watchers.Add(watcher);
    }

    internal void Remove(Watcher watcher)
    {
        var index = _watchers.IndexOf(watcher);
        if (index < 0)
            return;

        if (_raising == 0)
            _watchers.RemoveAt(index);
        else
        {
            _watchers[index] = null;
            _hasGaps = true;
        }
    }

    /// <summary>Forgets for whom nobody looks any more: what seldom changes would keep them, and all they know, for good.</summary>
    private void DismissIdle()
    {
        foreach (var watcher in _watchers.ToArray())
        {
            if (watcher is { IsIdle: true, IsReading: false })
                Tell(watcher);
        }

        _mostWatchers = Math.Max(FewestToLookThrough, _watchers.Count * 2);
    }

    private static void Tell(Watcher? watcher)
    {
        try
        {
            watcher?.OnChanged();
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
        }
    }

    private void Release()
    {
        if (--_holds > 0 || !_hasNews)
            return;

        _hasNews = false;
        Raise();
    }

    /// <summary>The time during which changes are kept back.</summary>
    public struct Held : IDisposable
    {
        private Changes? _changes;

        internal Held(Changes changes) => _changes = changes;

        public void Dispose()
        {
            _changes?.Release();
            _changes = null;
        }
    }
}
