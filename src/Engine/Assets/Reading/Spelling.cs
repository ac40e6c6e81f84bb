namespace Engine;

/// <summary>Guesses what somebody meant who has mistyped a name (edit distance).</summary>
internal static class Spelling
{
    private const int MostSlips = 2;

    /// <summary>Ends a sentence about an unknown name: with the nearest known one, if any is near.</summary>
    public static string Hint(string name, IEnumerable<string> known)
    {
        var near = known.MinBy(candidate => Distance(candidate, name));
        return near != null && Distance(near, name) <= MostSlips ? $"; did you mean \"{near}\"?" : ".";
    }

    /// <summary>How many letters must change to turn one word into the other.</summary>
    private static int Distance(string a, string b)
    {
        var row = new int[b.Length + 1];
        for (var j = 0; j <= b.Length; j++)
            row[j] = j;

        for (var i = 1; i <= a.Length; i++)
        {
            var corner = row[0];
            row[0] = i;
            for (var j = 1; j <= b.Length; j++)
            {
                var above = row[j];
                row[j] = Math.Min(Math.Min(above, row[j - 1]) + 1, corner + (a[i - 1] == b[j - 1] ? 0 : 1));
                corner = above;
            }
        }

        return row[b.Length];
    }
}
