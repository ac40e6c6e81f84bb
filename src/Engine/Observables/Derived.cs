namespace Engine;

/// <summary>A memoised value, which is worked out from others once for all who read it, and tells them only when it differs.</summary>
/// <remarks>What depends on the time but hardly ever changes stands in one of these, so that nothing else is worked out every second. Nobody who looks costs nothing.</remarks>
public sealed class Derived<T>
{
    private readonly Changes _changes = new();
    private readonly Func<T> _read;
    private readonly Listener _listener;
    private bool _isKnown;
    private T _value = default!;

    /// <param name="read">Works it out from things that change.</param>
    /// <param name="isPatient">What merely changes with time is noticed within some seconds.</param>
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

            // Others of this kind may have read it, for whom nobody looks any more either.
            _changes.Raise();
            return;
        }

        var before = _value;
        _listener.ReadAgain();
        if (!EqualityComparer<T>.Default.Equals(before, _value))
            _changes.Raise();
    }

    /// <summary>Hears of changes for the value without holding it: what seldom changes would keep a screen that is long gone.</summary>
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
