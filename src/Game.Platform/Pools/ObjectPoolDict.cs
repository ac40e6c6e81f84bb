/*
 * Maps keys of one type to pools, and on Clear empties each pool before forgetting it.
 */
using System.Diagnostics.CodeAnalysis;

namespace Game.Platform.Pools;

/// <summary>Finds pools by keys of one type.</summary>
public sealed class ObjectPoolDict<T> : IObjectPoolDict where T : notnull
{
    private readonly Dictionary<T, IObjectPool> _dict = [];

    /// <summary>
    /// Throws on a key that is already present, so an existing pool is not silently replaced.
    /// </summary>
    public void Add(T key, IObjectPool pool) => _dict.Add(key, pool);

    public bool TryGetValue(T key, [NotNullWhen(true)] out IObjectPool? pool) => _dict.TryGetValue(key, out pool);

    public void Clear()
    {
        foreach (var pool in _dict.Values)
            pool.Clear();

        _dict.Clear();
    }
}
