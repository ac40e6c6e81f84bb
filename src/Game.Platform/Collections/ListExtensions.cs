namespace Game.Platform.Collections;

public static class ListExtensions
{
    /// <summary>The elements for which the predicate, given the element and its index, is true.</summary>
    public static List<T> Filter<T>(this IReadOnlyList<T> list, Func<T, int, bool> predicate) => [.. list.Where(predicate)];

    /// <summary>A hash that depends on the elements and on their order.</summary>
    public static int MakeHashCode<T>(this IReadOnlyList<T> list)
    {
        var hash = 19;
        for (var i = 0; i < list.Count; i++)
            hash = unchecked(hash * 31 + (list[i]?.GetHashCode() ?? 0));

        return hash;
    }

    /// <summary>Cuts a sequence into consecutive lists of one length; the last holds the rest.</summary>
    public static List<List<T>> Split<T>(this IEnumerable<T> source, int length) =>
        [.. source.Chunk(length).Select(chunk => new List<T>(chunk))];
}
