namespace Game.LiveOps.Modules;

/// <summary>Helpers for lists.</summary>
public static class Algorithm
{
    /// <summary>The index of the first element that equals the value; -1 if there is none.</summary>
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

    /// <summary>Splits a list in two by a condition. Both keep the order.</summary>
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
