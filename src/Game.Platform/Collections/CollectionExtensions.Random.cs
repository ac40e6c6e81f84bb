namespace Game.Platform.Collections;

/// <remarks>The caller passes the source of random numbers, so that a match can use a single source and be repeated.</remarks>
public static partial class CollectionExtensions
{
    /// <summary>An element drawn uniformly; the type's default when there is none.</summary>
    public static T? Random<T>(this IReadOnlyList<T>? list, RandomSource random) =>
        IsNullOrEmpty(list) ? default : list[random.Next(list.Count)];

    /// <summary>Up to <paramref name="quantity"/> elements, drawn without putting back, in the order of the draws.</summary>
    public static List<T> Random<T>(this IReadOnlyList<T>? list, int quantity, RandomSource random)
    {
        List<T> drawn = [];
        if (IsNullOrEmpty(list))
            return drawn;

        List<T> left = [.. list];
        for (; quantity > 0 && left.Count > 0; quantity--)
        {
            var element = left[random.Next(left.Count)];
            drawn.Add(element);
            left.Remove(element);
        }

        return drawn;
    }

    /// <summary>An index drawn uniformly; -1 when the list is empty.</summary>
    public static int RandomIndex<T>(this IReadOnlyList<T>? list, RandomSource random) =>
        IsNullOrEmpty(list) ? -1 : random.Next(list.Count);

    /// <summary>Shuffles in place: the same order for the same seed on every machine, a new one each time for a negative seed.</summary>
    public static void Shuffle<T>(this IList<T> list, int seed = -1) =>
        list.Shuffle(seed < 0 ? Runtime.Current.Random : new RandomSource(seed));

    public static void Shuffle<T>(this IList<T> list, RandomSource random)
    {
        for (var last = list.Count - 1; last > 0; last--)
        {
            var other = random.Next(last + 1);
            (list[last], list[other]) = (list[other], list[last]);
        }
    }
}
