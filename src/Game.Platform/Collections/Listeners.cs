namespace Game.Platform.Collections;

/// <summary>
/// The listeners of an event to which objects subscribe and unsubscribe frequently. Unlike a multicast delegate, that allocates no memory.
/// </summary>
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

    /// <summary>Enumerates the listeners. Changes during the loop do not affect it.</summary>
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
