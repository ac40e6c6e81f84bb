/*
 * Copies collections while a template or an asset is copied; null stays null, and the copy gets
 * its own container. Overloads with a copy function pass it each item and this context, so that
 * repeated references can lead to one copy. Set items and dictionary keys go through Any instead,
 * which swaps a record or a paired engine object for its copy.
 */
using System.Diagnostics.CodeAnalysis;

namespace Engine;

public sealed partial class CopyContext
{
    /// <summary>
    /// Clones only the array; elements of a reference type are shared with the original.
    /// </summary>
    [return: NotNullIfNotNull(nameof(original))]
    public T[]? Array<T>(T[]? original) => (T[]?)original?.Clone();

    [return: NotNullIfNotNull(nameof(original))]
    public T[]? Array<T>(T[]? original, Func<T, CopyContext, T> copyItem)
    {
        if (original == null)
            return null;

        var copy = new T[original.Length];
        for (var i = 0; i < copy.Length; i++)
            copy[i] = copyItem(original[i], this);

        return copy;
    }

    [return: NotNullIfNotNull(nameof(original))]
    public List<T>? List<T>(List<T>? original) => original == null ? null : [.. original];

    [return: NotNullIfNotNull(nameof(original))]
    public List<T>? List<T>(List<T>? original, Func<T, CopyContext, T> copyItem)
    {
        if (original == null)
            return null;

        var copy = new List<T>(original.Count);
        foreach (var item in original)
            copy.Add(copyItem(item, this));

        return copy;
    }

    [return: NotNullIfNotNull(nameof(original))]
    public HashSet<T>? Set<T>(HashSet<T>? original)
    {
        // Plain items need no mapping, so the set is copied in bulk; null also leaves here.
        if (original == null || IsPlain<T>())
            return original == null ? null : new HashSet<T>(original, original.Comparer);

        var copy = new HashSet<T>(original.Count, original.Comparer);
        foreach (var item in original)
            copy.Add(Any(item));

        return copy;
    }

    [return: NotNullIfNotNull(nameof(original))]
    public Dictionary<TKey, TValue>? Map<TKey, TValue>(Dictionary<TKey, TValue>? original, Func<TValue, CopyContext, TValue>? copyValue = null)
        where TKey : notnull
    {
        if (original == null)
            return null;

        // Without copyValue the values are shared, so only keys that may have copies need the loop
        // below.
        if (copyValue == null && IsPlain<TKey>())
            return new Dictionary<TKey, TValue>(original, original.Comparer);

        var copy = new Dictionary<TKey, TValue>(original.Count, original.Comparer);
        // Add throws if the copies of two keys are equal under the comparer.
        foreach (var (key, value) in original)
            copy.Add(Any(key), copyValue == null ? value : copyValue(value, this));

        return copy;
    }

    [return: NotNullIfNotNull(nameof(original))]
    public OrderedDictionary<TKey, TValue>? Map<TKey, TValue>(OrderedDictionary<TKey, TValue>? original, Func<TValue, CopyContext, TValue>? copyValue = null)
        where TKey : notnull
    {
        if (original == null)
            return null;

        // Adding in enumeration order keeps each entry at its index, with plain keys too.
        var copy = new OrderedDictionary<TKey, TValue>(original.Count, original.Comparer);
        foreach (var (key, value) in original)
            copy.Add(Any(key), copyValue == null ? value : copyValue(value, this));

        return copy;
    }

    /// <summary>Whether values of the type can be shared between copies, because they refer to no objects.</summary>
    private static bool IsPlain<T>() => typeof(T).IsValueType || typeof(T) == typeof(string);
}
