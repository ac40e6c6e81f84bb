namespace Engine;

/// <summary>A value that is worked out from others once for all who read it, and tells them only when it differs.</summary>
/// <remarks>What depends on the time but hardly ever changes stands in one of these, so that nothing else is worked out every second. Nobody who looks costs nothing.</remarks>
/// <param name="isPatient">What merely changes with time is noticed within some seconds.</param>
public sealed class Derived<T> : Watcher
{
    private readonly Func<T> _read;
    private readonly bool _isPatient;
    private readonly Changes _changes;
    private bool _isKnown;
    private T _value = default!;

    public Derived(Func<T> read, bool isPatient = true)
    {
        (_read, _isPatient) = (read, isPatient);

        // What it was worked out from may live much longer than whoever wanted to know.
        _changes = new Changes { Forgotten = Leave };
    }

    public T Value
    {
        get
        {
            _changes.Read();
            if (!_isKnown)
            {
                _isKnown = true;
                ReadAgain();
            }

            return _value;
        }
    }

    internal override bool IsPatient => _isPatient;

    protected override void Read() => _value = _read();

    protected internal override void OnChanged()
    {
        if (!_changes.IsFollowed)
        {
            Leave();
            return;
        }

        var before = _value;
        ReadAgain();
        if (!EqualityComparer<T>.Default.Equals(before, _value))
            _changes.Raise();
    }

    private void Leave()
    {
        Stop();
        _isKnown = false;
    }
}
