using System.Collections;

namespace Game.Platform.TypeIds;

/// <summary>Finds configured entries by their id.</summary>
public partial class TypeIdMap<TKey, TValue> : ITypeIdMap<TKey>, IEnumerable<ITypeId<TKey>>
    where TKey : notnull
    where TValue : ITypeId<TKey>
{
    private Dictionary<TKey, TValue>? _typeMap;
    [Field] private TValue[]? _types;

    public int Count => _typeMap?.Count ?? 0;

    public TValue GetById(TKey typeId) =>
        _typeMap != null && _typeMap.TryGetValue(typeId, out var value)
            ? value
            : throw new ArgumentException($"Invalid typeId {typeId}");

    public TValue GetById(TKey typeId, TValue defaultValue) =>
        _typeMap != null && _typeMap.TryGetValue(typeId, out var value) ? value : defaultValue;

    /// <summary>Makes the configured entries available by id. Of two entries with the same id, the later one wins.</summary>
    public void CreateMap()
    {
        if (_types == null)
            return;

        _typeMap ??= new Dictionary<TKey, TValue>(_types.Length);
        foreach (var type in _types)
            _typeMap[type.Id] = type;
    }

    /// <summary>Replaces the enumerated entries. Ids of earlier entries can still be looked up.</summary>
    public void CreateMap(IEnumerable<TValue>? newTypes)
    {
        _types = newTypes == null ? [] : [.. newTypes];
        CreateMap();
    }

    /// <summary>Adds an entry. The next <see cref="CreateMap()"/> makes it available by id.</summary>
    public void AddType(TValue item) => _types = [.. _types ?? [], item];

    public virtual IEnumerator<ITypeId<TKey>> GetEnumerator()
    {
        foreach (var type in _types ?? [])
            yield return type;
    }

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
