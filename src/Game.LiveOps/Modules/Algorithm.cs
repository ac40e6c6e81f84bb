namespace Game.LiveOps.Modules;

/// <summary>What the modules do with lists.</summary>
public static class Algorithm
{
    /// <summary>The place of the first element that equals a value; -1 when none does.</summary>
    public static int IndexOf<T>(IReadOnlyList<T> list, T value)
    {
        ArgumentNullException.ThrowIfNull(list);
        for (var i = 0; i < list.Count; i++)
        {
            if (EqualityComparer<T>.Default.Equals(list[i], value))
                return i;
        }

        return -1;
    }

    /// <summary>Parts a list in two, each in the order of the whole.</summary>
    public static SeparateResult<T> SeparateBy<T>(Func<T, bool> includeFunc, IReadOnlyList<T> list)
    {
        ArgumentNullException.ThrowIfNull(includeFunc);
        ArgumentNullException.ThrowIfNull(list);
        var result = new SeparateResult<T>(new List<T>(list.Count), new List<T>(list.Count));
        foreach (var element in list)
            (includeFunc(element) ? result.Included : result.Excluded).Add(element);

        return result;
    }
}

public sealed record SeparateResult<T>(List<T> Included, List<T> Excluded);
