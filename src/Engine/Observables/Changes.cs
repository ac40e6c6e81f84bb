namespace Engine;

/// <summary>Tracks the watchers that have read a state, and notifies them when it changes.</summary>
/// <remarks>
/// A class with observable state holds one: it calls <see cref="Read()"/> where the state is read and <see cref="Raise"/> where it changes.
/// </remarks>
public sealed class Changes
{
    private const int FewestToLookThrough = 8;

    private readonly List<Watcher?> _watchers = [];
    private int _mostWatchers = FewestToLookThrough;
    private int _raising;
    private int _holds;
    private bool _hasGaps;
    private bool _hasNews;

    /// <summary>Whether an active watcher waits for the next change.</summary>
    internal bool IsFollowed => _watchers.Exists(static watcher => watcher is { IsIdle: false } or { IsReading: true });

    /// <summary>Subscribes the current watcher, if there is one, to the next change.</summary>
    public void Read() => Watcher.Current?.Note(this);

    /// <summary>Like <see cref="Read()"/>, but creates the object only when a watcher needs it.</summary>
    public static void Read(ref Changes? changes) => Watcher.Current?.Note(changes ??= new Changes());

    /// <summary>Notifies all watchers that have read the state, in the order of their subscription.</summary>
    public void Raise()
    {
        if (_holds > 0)
        {
            _hasNews = true;
            return;
        }

        // Watchers that subscribe during the notification have read the new state already.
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

    /// <summary>Delays notifications until the result is disposed of; several changes then cause only one.</summary>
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

    /// <summary>Removes watchers that are no longer needed. A state that seldom changes would otherwise keep them in memory for good.</summary>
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

    /// <summary>Delays notifications until it is disposed of.</summary>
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
