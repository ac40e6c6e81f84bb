using System.Text.RegularExpressions;

namespace Game.Account.Players;

/// <summary>A profanity filter, which also recognises words disguised by digits, spaces or doubled letters.</summary>
public static partial class ForbiddenWords
{
    private static readonly WordPattern[] Words = Read();

    /// <summary>True if the name contains a forbidden word, also across spaces.</summary>
    public static bool AreInName(string name) => AreInText(name) || IsOne(Gaps.Replace(Narrow(name), ""));

    /// <summary>True if the text contains a forbidden word, also spelled letter
    /// by letter. Parts of neighbouring words do not count together.</summary>
    public static bool AreInText(string text)
    {
        var plain = Spelled.Replace(Narrow(text), static letters => Gaps.Replace(letters.Value, ""));
        return Breaks.Split(plain).Any(IsOne);
    }

    /// <summary>Converts full-width letters, as Chinese keyboards type them, to normal ones.</summary>
    private static string Narrow(string text) => string.Concat(text.Select(static letter => letter is >= '！' and <= '～' ? (char)(letter - '！' + '!') : letter));

    private static bool IsOne(string text) => Array.Exists(Words, word => word.Matches(text));

    private static WordPattern[] Read()
    {
        using var list = new StreamReader(typeof(ForbiddenWords).Assembly.GetManifestResourceStream("forbidden-words.txt")!);
        var words = list.ReadToEnd().Split('\n', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries).Where(static line => line[0] != '#');
        return [.. words.Select(static word => new WordPattern(word))];
    }

    /// <summary>Boundaries between words, also before a capital letter inside a word.</summary>
    [GeneratedRegex(@"[^\p{L}\p{M}\p{N}]+|(?<=\p{Ll})(?=\p{Lu})")]
    private static partial Regex Breaks { get; }

    [GeneratedRegex(@"[^\p{L}\p{M}\p{N}]+")]
    private static partial Regex Gaps { get; }

    /// <summary>Single letters that are separated by spaces or signs.</summary>
    [GeneratedRegex(@"(?<![\p{L}\p{N}])[\p{L}\p{N}](?:[^\p{L}\p{N}]{1,3}[\p{L}\p{N}](?![\p{L}\p{N}]))+")]
    private static partial Regex Spelled { get; }
}
