namespace Game.Match.Visibility;

/// <summary>The areas in which a character is and may hide.</summary>
/// <remarks>Counted, because the volumes of an area overlap: a character has left it only after leaving all its volumes.</remarks>
internal sealed class HidingPlaces
{
    private readonly OrderedDictionary<int, (VisibilityConfig Config, int Count)> _areas = [];
    private readonly int[] _countOfType = new int[Enum.GetValues<VisibilityType>().Length];

    public int Count => _areas.Count;

    public VisibilityConfig this[int index] => _areas.GetAt(index).Value.Config;

    public bool Has(VisibilityType type) => _countOfType[(int)type] > 0;

    public bool Has(int id) => _areas.ContainsKey(id);

    /// <summary>The first area of a type; null for none.</summary>
    public VisibilityConfig? Find(VisibilityType type)
    {
        for (var i = 0; i < Count && Has(type); i++)
        {
            if (this[i].Type == type)
                return this[i];
        }

        return null;
    }

    /// <summary>Called when the character enters an area, or another volume of it.</summary>
    public void Enter(VisibilityConfig area)
    {
        _areas[area.Id] = (area, _areas.GetValueOrDefault(area.Id).Count + 1);
        _countOfType[(int)area.Type]++;
    }

    /// <summary>Called when the character leaves an area, or a volume of it.</summary>
    public void Leave(int id)
    {
        if (!_areas.TryGetValue(id, out var held))
            return;

        _countOfType[(int)held.Config.Type]--;
        if (held.Count > 1)
            _areas[id] = held with { Count = held.Count - 1 };
        else
            _areas.Remove(id);
    }

    public void Clear()
    {
        _areas.Clear();
        Array.Clear(_countOfType);
    }
}
