using System.Diagnostics.CodeAnalysis;
using Game.Platform.Ui;

namespace Game.Platform.Collections;

/// <summary>Copies, filters and projections of lists and sequences.</summary>
public static partial class CollectionExtensions
{
    public static bool IsEmpty<T>(this IReadOnlyCollection<T> collection) => collection.Count == 0;

    /// <summary>Adds the elements that the target does not contain yet, in order and without duplicates.</summary>
    public static void AppendListTo<T>(this IReadOnlyList<T> list, ICollection<T> targetList)
    {
        var count = list.Count;
        for (var i = 0; i < count; i++)
        {
            if (!targetList.Contains(list[i]))
                targetList.Add(list[i]);
        }
    }

    /// <summary>Fills the target with the distinct elements, in the order of their first occurrence.</summary>
    public static void CopyListTo<T>(this IReadOnlyList<T> list, ICollection<T> targetList)
    {
        targetList.Clear();
        list.AppendListTo(targetList);
    }

    /// <summary>Splits a sequence into the elements that the function includes and those that it excludes.</summary>
    public static List<T> FilterBy<T>(this IEnumerable<T> list, Func<T, bool> includeFunc, out List<T> excluded)
    {
        ArgumentNullException.ThrowIfNull(includeFunc);
        List<T> included = [];
        excluded = [];
        foreach (var element in list)
            (includeFunc(element) ? included : excluded).Add(element);

        return included;
    }

    /// <summary>Projects a sequence lazily. Each enumeration starts again from the source.</summary>
    public static IEnumerable<TResult> Transform<T, TResult>(this IEnumerable<T> list, Func<T, TResult> transformFunc)
    {
        ArgumentNullException.ThrowIfNull(transformFunc);
        foreach (var element in list)
            yield return transformFunc(element);
    }

    /// <summary>Removes in place every element for which the comparator is false; the others keep their order.</summary>
    public static void WhereListInPlace<T>(this List<T> list, Func<T, bool> comparator)
    {
        var kept = 0;
        for (var i = 0; i < list.Count; i++)
        {
            if (comparator(list[i]))
                list[kept++] = list[i];
        }

        list.RemoveRange(kept, list.Count - kept);
    }

    public static HashSet<T> Without<T>(this IEnumerable<T> source, IEnumerable<T> other)
    {
        var rest = new HashSet<T>(source);
        rest.ExceptWith(other);
        return rest;
    }

    private static bool IsNullOrEmpty<T>([NotNullWhen(false)] IReadOnlyList<T>? list) => list is not { Count: > 0 };
}
