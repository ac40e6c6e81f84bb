namespace Game.Match.Abilities;

/// <summary>What runs of a player's ability graphs leave behind for later ones, as long as the player's object lives.</summary>
[Reusable]
internal sealed partial class AbilityMemory
{
    private readonly Dictionary<int, Dictionary<string, object?>> _values = [];

    /// <summary>Lets a graph keep values from its first run on.</summary>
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

    /// <summary>False, and the error, for a graph that has never run.</summary>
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
