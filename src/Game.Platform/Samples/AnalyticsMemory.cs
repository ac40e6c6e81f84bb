namespace Game.Platform.Samples;

/// <summary>Named values that analytics keeps while the program runs.</summary>
public sealed class AnalyticsMemory<T>
{
    private readonly Dictionary<string, T> _state = [];

    public T TryGet(string key, T fallback) => _state.GetValueOrDefault(key, fallback);

    /// <summary>Stores a value. Null leaves the earlier value unchanged.</summary>
    public void Set(string key, T? value)
    {
        if (value is not null)
            _state[key] = value;
    }
}
