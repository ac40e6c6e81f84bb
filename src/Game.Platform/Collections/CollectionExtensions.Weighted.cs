using Game.Platform.Geometry;

namespace Game.Platform.Collections;

/// <remarks>
/// The two single draws differ on purpose: the element draw works on fractions and can hit a first entry of
/// weight 0, the index draw gives every entry exactly its weight in whole numbers.
/// </remarks>
public static partial class CollectionExtensions
{
    /// <summary>One element, chosen with a probability proportional to its weight.</summary>
    public static T? RandomWithWeight<T>(this IReadOnlyList<T>? list, IReadOnlyList<int> weights, RandomSource random)
    {
        if (IsNullOrEmpty(list))
            return default;

        var drawn = random.Range(0f, Total(weights));
        var index = 0;
        float cumulative = weights[0];
        while (drawn > cumulative && index < weights.Count - 1)
            cumulative += weights[++index];

        return list[index];
    }

    /// <summary>The index of one entry, chosen by weight; never one of weight 0 unless all are.</summary>
    public static int RandomWithWeightIndex<T>(this IReadOnlyList<T>? list, IReadOnlyList<int> weights, RandomSource random)
    {
        if (IsNullOrEmpty(list))
            return -1;

        var total = Total(weights);
        var drawn = random.Range(0, total);
        if (total == 0)
            return 0;

        var index = 0;
        var cumulative = weights[0];
        while (cumulative <= drawn)
            cumulative += weights[++index];

        return index;
    }

    /// <summary>How many of <paramref name="elements"/> independent weighted draws hit each entry.</summary>
    public static List<int> RandomWithWeight<T>(this IReadOnlyList<T> list, IReadOnlyList<int> weights, int elements, RandomSource random)
    {
        List<int> counts = [.. Enumerable.Repeat(0, list.Count)];
        AddDraws(counts, list, weights, elements, random);
        return counts;
    }

    /// <summary>Deals out <paramref name="elements"/>: to each entry its proportional share, the rest by weighted draws.</summary>
    public static List<int> RandomWithWeightThatGuaranteesQuantity<T>(
        this IReadOnlyList<T> list, IReadOnlyList<int> weights, int elements, RandomSource random)
    {
        float total = Total(weights);
        var remainder = elements;
        var counts = new List<int>(list.Count);
        for (var i = 0; i < list.Count; i++)
        {
            var share = (int)(weights[i] / total * elements);
            counts.Add(share);
            remainder -= share;
        }

        AddDraws(counts, list, weights, remainder, random);
        return counts;
    }

    private static void AddDraws<T>(List<int> counts, IReadOnlyList<T> list, IReadOnlyList<int> weights, int draws, RandomSource random)
    {
        for (; draws > 0 && list.Count > 0; draws--)
            counts[list.RandomWithWeightIndex(weights, random)]++;
    }

    private static int Total(IReadOnlyList<int> weights)
    {
        var total = 0;
        for (var i = 0; i < weights.Count; i++)
            total = checked(total + weights[i]);

        return total;
    }
}
