namespace Game.Platform.Samples;

/// <summary>Values that analytics remembers by name while the program runs.</summary>
public sealed class AnalyticsMemory<T>
{
    private readonly Dictionary<string, T> _state = [];

    public T TryGet(string key, T fallback) => _state.GetValueOrDefault(key, fallback);

    /// <summary>Stores the value; without one the earlier value stays.</summary>
    public void Set(string key, T? value)
    {
        if (value is not null)
            _state[key] = value;
    }
}
