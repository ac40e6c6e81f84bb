namespace Game.Platform.Collections;

/// <summary>Who listens to an event, for events whose listeners come and go all the time: unlike delegates that add up, that costs no memory.</summary>
public sealed class Listeners<T> where T : Delegate
{
    private List<T> _listeners = [];
    private int _walks;

    public void Add(T? listener)
    {
        if (listener != null)
            Writable().Add(listener);
    }

    public void Remove(T? listener)
    {
        if (listener != null && _listeners.LastIndexOf(listener) is >= 0 and var index)
            Writable().RemoveAt(index);
    }

    public void Clear() => Writable().Clear();

    /// <summary>For a loop that calls them; who comes or goes meanwhile changes nothing for it.</summary>
    public Walk GetEnumerator() => new(this);

    private List<T> Writable() => _walks == 0 ? _listeners : _listeners = [.. _listeners];

    public struct Walk : IDisposable
    {
        private readonly Listeners<T> _owner;
        private readonly List<T> _listeners;
        private int _next;

        internal Walk(Listeners<T> owner)
        {
            (_owner, _listeners) = (owner, owner._listeners);
            owner._walks++;
        }

        public T Current { get; private set; } = null!;

        public bool MoveNext()
        {
            if (_next == _listeners.Count)
                return false;

            Current = _listeners[_next++];
            return true;
        }

        public readonly void Dispose() => _owner._walks--;
    }
}
