namespace Engine;

/// <summary>
/// A memoised value that is computed from observable state, once for all readers. It notifies them only when the result differs.
/// </summary>
/// <remarks>
/// Use it for a value that depends on the time but seldom changes: its readers are then not recomputed every second. Without readers it is
/// not computed.
/// </remarks>
public sealed class Derived<T>
{
    private readonly Changes _changes = new();
    private readonly Func<T> _read;
    private readonly Listener _listener;
    private bool _isKnown;
    private T _value = default!;

    /// <param name="read">Computes the value from observable state.</param>
    /// <param name="isPatient">Whether a change that only depends on the time may be noticed some seconds late.</param>
    public Derived(Func<T> read, bool isPatient = true) => (_read, _listener) = (read, new Listener(this, isPatient));

    public T Value
    {
        get
        {
            _changes.Read();
            if (!_isKnown)
            {
                _isKnown = true;
                _listener.ReadAgain();
            }

            return _value;
        }
    }

    private void OnChanged()
    {
        if (!_changes.IsFollowed)
        {
            _listener.Stop();
            _isKnown = false;

            // Other derived values may have read this one; they can drop their unused watchers too.
            _changes.Raise();
            return;
        }

        var before = _value;
        _listener.ReadAgain();
        if (!EqualityComparer<T>.Default.Equals(before, _value))
            _changes.Raise();
    }

    /// <summary>
    /// Receives changes for the value through a weak reference, because a state that seldom changes would otherwise keep a closed screen in
    /// memory.
    /// </summary>
    private sealed class Listener(Derived<T> derived, bool isPatient) : Watcher
    {
        private readonly WeakReference<Derived<T>> _derived = new(derived);

        internal override bool IsPatient => isPatient;

        internal override bool IsIdle => !_derived.TryGetTarget(out var derived) || !derived._changes.IsFollowed;

        protected override void Read()
        {
            if (_derived.TryGetTarget(out var derived))
                derived._value = derived._read();
        }

        protected internal override void OnChanged()
        {
            if (_derived.TryGetTarget(out var derived))
                derived.OnChanged();
            else
                Stop();
        }
    }
}
