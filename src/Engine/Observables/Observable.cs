namespace Engine;

/// <summary>A value that tells when it changes.</summary>
/// <remarks>What is shown on a screen and reads it, directly or through other properties, follows by itself.</remarks>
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

    /// <summary>Hands the value over at once and after every change, until the owner is gone or the result is disposed of.</summary>
    public IDisposable Subscribe(EngineObject? owner, Action<T> react) => new Reaction<T>(owner, () => Value, react);

    /// <summary>Keeps changes back until the result is disposed of.</summary>
    public Changes.Held Hold() => _changes.Hold();

    public override string ToString() => _value?.ToString() ?? "";
}
