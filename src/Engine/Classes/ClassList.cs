using System.Collections;
using System.Collections.Immutable;

namespace Engine;

/// <summary>The attributes of all classes that carry an attribute of one type.</summary>
public sealed class ClassList<TAttribute> : IReadOnlyList<TAttribute> where TAttribute : ClassAttribute
{
    private readonly ImmutableArray<TAttribute> _attributes;
    private object? _byKey;
    private Dictionary<Type, TAttribute>? _byClass;

    internal ClassList(IClassSource[] sources, ImmutableArray<TAttribute> attributes) => (Sources, _attributes) = (sources, attributes);

    public int Count => _attributes.Length;

    /// <summary>The assemblies whose classes the list contains.</summary>
    internal IClassSource[] Sources { get; }

    public TAttribute this[int index] => _attributes[index];

    public ImmutableArray<TAttribute>.Enumerator GetEnumerator() => _attributes.GetEnumerator();

    IEnumerator<TAttribute> IEnumerable<TAttribute>.GetEnumerator() => ((IEnumerable<TAttribute>)_attributes).GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => ((IEnumerable)_attributes).GetEnumerator();

    /// <summary>The attribute of a class; null when the class does not carry it.</summary>
    public TAttribute? On(Type type) => (_byClass ??= _attributes.DistinctBy(static attribute => attribute.Class).ToDictionary(static attribute => attribute.Class)).GetValueOrDefault(type);

    internal Dictionary<TKey, TAttribute> By<TKey>(Func<TAttribute, TKey> keyOf) where TKey : notnull =>
        (Dictionary<TKey, TAttribute>)(_byKey ??= _attributes.ToDictionary(keyOf));
}

/// <summary>Finds classes by the keys that their attributes give them.</summary>
public static class ClassKeys
{
    /// <summary>The attribute with a key; null when no class has the key.</summary>
    public static TAttribute? Find<TAttribute, TKey>(this ClassList<TAttribute> classes, TKey key) where TAttribute : ClassAttribute, IKeyed<TKey> where TKey : notnull =>
        classes.By(static attribute => attribute.Key).GetValueOrDefault(key);
}
