using System.Text;
using System.Text.RegularExpressions;

namespace Game.Account.Players;

/// <summary>Knows abuse (profanity filter), also when digits, blanks or doubled letters disguise it.</summary>
public static partial class ForbiddenWords
{
    /// <summary>What players write in place of a letter, besides the letter itself.</summary>
    private static readonly Dictionary<char, string> Disguises = new()
    {
        ['a'] = "4àáâäåа",
        ['b'] = "8",
        ['c'] = "çс",
        ['e'] = "3èéêëе",
        ['g'] = "9",
        ['i'] = "1lìíîïі",
        ['l'] = "1i",
        ['n'] = "ñ",
        ['o'] = "0òóôöøо",
        ['p'] = "р",
        ['s'] = "5ѕ",
        ['t'] = "7",
        ['u'] = "vùúûüц",
        ['x'] = "х",
        ['y'] = "у",
    };

    private static readonly Regex Words = Read();

    /// <summary>Whether nobody may be called so. Whoever parts a word by blanks still means it.</summary>
    public static bool AreInName(string name) => AreInText(name) || Words.IsMatch(Gaps.Replace(Narrow(name), ""));

    /// <summary>Whether somebody says such a word, be it letter by letter. Words that only meet in a sentence are none.</summary>
    public static bool AreInText(string text)
    {
        var plain = Spelled.Replace(Narrow(text), static letters => Gaps.Replace(letters.Value, ""));
        return Breaks.Split(plain).Any(Words.IsMatch);
    }

    /// <summary>Letters as wide as Chinese ones are the same letters.</summary>
    private static string Narrow(string text) => string.Concat(text.Select(static letter => letter is >= '！' and <= '～' ? (char)(letter - '！' + '!') : letter));

    private static Regex Read()
    {
        using var list = new StreamReader(typeof(ForbiddenWords).Assembly.GetManifestResourceStream("forbidden-words.txt")!);
        var words = list.ReadToEnd().Split('\n', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries).Where(static line => line[0] != '#');

        // Strangers write what it reads, so its time may only grow with the text.
        return new Regex($"^[0-9]*(?:{string.Join('|', words.Select(Describe))})[0-9]*$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant | RegexOptions.NonBacktracking);
    }

    /// <summary>Each letter may stand there more often than it should, but not less often: Niger is a country.</summary>
    private static string Describe(string word)
    {
        var pattern = new StringBuilder();
        for (var (start, end) = (0, 0); start < word.Length; start = end)
        {
            while (end < word.Length && word[end] == word[start])
                end++;

            pattern.Append(word[start] == '*' ? ".*" : $"[{word[start]}{Disguises.GetValueOrDefault(word[start])}]{{{end - start},}}");
        }

        return pattern.ToString();
    }

    /// <summary>Between words, also those that only a capital sets apart.</summary>
    [GeneratedRegex(@"[^\p{L}\p{M}\p{N}]+|(?<=\p{Ll})(?=\p{Lu})")]
    private static partial Regex Breaks { get; }

    [GeneratedRegex(@"[^\p{L}\p{M}\p{N}]+")]
    private static partial Regex Gaps { get; }

    /// <summary>Single letters in a row, each apart from the next.</summary>
    [GeneratedRegex(@"(?<![\p{L}\p{N}])[\p{L}\p{N}](?:[^\p{L}\p{N}]{1,3}[\p{L}\p{N}](?![\p{L}\p{N}]))+")]
    private static partial Regex Spelled { get; }
}
