namespace Engine;

/// <summary>A value that is worked out from others once for all who read it, and tells them only when it differs.</summary>
/// <remarks>What depends on the time but hardly ever changes stands in one of these, so that nothing else is worked out every second. Nobody who looks costs nothing.</remarks>
/// <param name="isPatient">What merely changes with time is noticed within some seconds.</param>
public sealed class Derived<T>(Func<T> read, bool isPatient = true) : Watcher
{
    private readonly Changes _changes = new();
    private bool _isKnown;
    private T _value = default!;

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

    internal override bool IsPatient => isPatient;

    internal override bool IsIdle => !_changes.IsFollowed;

    protected override void Read() => _value = read();

    protected internal override void OnChanged()
    {
        if (!_changes.IsFollowed)
        {
            Stop();
            _isKnown = false;

            // Others of this kind may have read it, for whom nobody looks any more either.
            _changes.Raise();
            return;
        }

        var before = _value;
        ReadAgain();
        if (!EqualityComparer<T>.Default.Equals(before, _value))
            _changes.Raise();
    }
}
