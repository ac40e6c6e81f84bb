namespace Engine;

/// <summary>Finds the known name that is nearest to a misspelt one (edit distance).</summary>
internal static class Spelling
{
    private const int MostSlips = 2, ShortName = 3;

    /// <summary>The end of an error message about an unknown name: suggests the nearest known name, if any is near.</summary>
    public static string Hint(string name, IEnumerable<string> known)
    {
        var near = known.MinBy(candidate => Distance(candidate, name));
        return near != null && IsNear(near, name) ? $"; did you mean \"{near}\"?" : ".";
    }

    public static bool IsNear(string name, string other)
    {
        // In a word of up to three letters, two typing errors would match almost any other word.
        var most = Math.Min(name.Length, other.Length) <= ShortName ? 1 : MostSlips;
        return Math.Abs(name.Length - other.Length) <= most && Distance(name, other) <= most;
    }

    /// <summary>The number of typing errors between two words: a missing, extra or wrong letter, or two neighbouring letters swapped.</summary>
    private static int Distance(string a, string b)
    {
        var slips = new int[a.Length + 1, b.Length + 1];
        for (var i = 0; i <= a.Length; i++)
        {
            for (var j = 0; j <= b.Length; j++)
            {
                if (i == 0 || j == 0)
                {
                    slips[i, j] = i + j;
                    continue;
                }

                var least = Math.Min(Math.Min(slips[i - 1, j], slips[i, j - 1]) + 1, slips[i - 1, j - 1] + (a[i - 1] == b[j - 1] ? 0 : 1));
                var isSwap = i > 1 && j > 1 && a[i - 1] == b[j - 2] && a[i - 2] == b[j - 1];
                slips[i, j] = isSwap ? Math.Min(least, slips[i - 2, j - 2] + 1) : least;
            }
        }

        return slips[a.Length, b.Length];
    }
}
