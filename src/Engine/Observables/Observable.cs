namespace Engine;

/// <summary>A value that notifies its readers when it changes.</summary>
/// <remarks>Bindings of a screen that read it, directly or through other properties, update automatically.</remarks>
public sealed class Observable<T>(T value = default!)
{
    private readonly Changes _changes = new();
    private T _value = value;

    public T Value
    {
        get
        {
            _changes.Read();
            return _value;
        }
        set
        {
            if (EqualityComparer<T>.Default.Equals(_value, value))
                return;

            _value = value;
            _changes.Raise();
        }
    }

    /// <summary>Calls back at once and after every change, until the owner is destroyed or the result is disposed of.</summary>
    public IDisposable Subscribe(EngineObject? owner, Action<T> react) => new Reaction<T>(owner, () => Value, react);

    /// <summary>Delays notifications until the result is disposed of.</summary>
    public Changes.Held Hold() => _changes.Hold();

    public override string ToString() => _value?.ToString() ?? "";
}
