namespace Engine;

/// <summary>A value that is worked out from others: when somebody wants it, and again only after one of them has changed.</summary>
/// <remarks>Whoever reads it follows it. What merely changes with time is noticed within some seconds, so that many of these cost nothing while nothing happens.</remarks>
public sealed class Derived<T>(Func<T> read) : Watcher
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

    internal override bool IsPatient => true;

    protected override void Read() => _value = read();

    protected internal override void OnChanged()
    {
        Stop();
        _isKnown = false;
        _changes.Raise();
    }
}
