namespace Game.Match.Abilities;

/// <summary>Values that runs of a player's ability graphs store for later runs. They last as long as the player's object.</summary>
[Reusable]
internal sealed partial class AbilityMemory
{
    private readonly Dictionary<int, Dictionary<string, object?>> _values = [];

    /// <summary>Creates the store of a graph on its first run.</summary>
    public void Open(int graphId)
    {
        if (!Has(graphId))
            _values.Add(graphId, []);
    }

    public bool Has(int graphId) => _values.ContainsKey(graphId);

    public bool TryGet(int graphId, string key, out object? value)
    {
        value = null;
        return _values.TryGetValue(graphId, out var values) && values.TryGetValue(key, out value);
    }

    public bool Remove(int graphId, string key) => _values.TryGetValue(graphId, out var values) && values.Remove(key);

    /// <summary>Writes a value. Logs the error and returns false for a graph that has never run.</summary>
    public bool Write(int graphId, string key, object? value, string error)
    {
        if (_values.TryGetValue(graphId, out var values))
        {
            values[key] = value;
            return true;
        }

        Log.Error($"{error} {graphId}");
        return false;
    }
}
