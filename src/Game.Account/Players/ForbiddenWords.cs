using System.Text.RegularExpressions;

namespace Game.Account.Players;

/// <summary>Knows abuse (profanity filter), also when digits, blanks or doubled letters disguise it.</summary>
public static partial class ForbiddenWords
{
    private static readonly WordPattern[] Words = Read();

    /// <summary>Whether nobody may be called so. Whoever parts a word by blanks still means it.</summary>
    public static bool AreInName(string name) => AreInText(name) || IsOne(Gaps.Replace(Narrow(name), ""));

    /// <summary>Whether somebody says such a word, be it letter by letter. Words that only meet in a sentence are none.</summary>
    public static bool AreInText(string text)
    {
        var plain = Spelled.Replace(Narrow(text), static letters => Gaps.Replace(letters.Value, ""));
        return Breaks.Split(plain).Any(IsOne);
    }

    /// <summary>Letters as wide as Chinese ones are the same letters.</summary>
    private static string Narrow(string text) => string.Concat(text.Select(static letter => letter is >= '！' and <= '～' ? (char)(letter - '！' + '!') : letter));

    private static bool IsOne(string text) => Array.Exists(Words, word => word.Matches(text));

    private static WordPattern[] Read()
    {
        using var list = new StreamReader(typeof(ForbiddenWords).Assembly.GetManifestResourceStream("forbidden-words.txt")!);
        var words = list.ReadToEnd().Split('\n', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries).Where(static line => line[0] != '#');
        return [.. words.Select(static word => new WordPattern(word))];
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
