/*
 * Matches language ids to known languages by regular expression and gives each language its number
 * format. Create copies the first known entry whose pattern fits and puts in the table's id; an id
 * that fits none gets an entry of its own with Unknown and the invariant culture.
 * SelectedLanguageCache uses the same search over the supported languages.
 */
using System.Globalization;
using System.Text.RegularExpressions;

namespace Game.Platform.Texts;

/// <summary>A language: its own name for itself, the pattern of its ids, and its number format.</summary>
/// <param name="Id">The id of its table. Empty until there is one.</param>
public sealed record LanguageInfo(string Id, LanguageEnum Language, string DisplayName, Regex Regex, CultureInfo CultureInfo)
{
    private const string NarrowSpace = "\u202f";

    /// <summary>
    /// Patterns are tied only to the start, so "pt" and "pt-BR" both give Portuguese. The two
    /// Chinese patterns divide by script and region: "zh-Hans-CN" is Simplified, but "zh-Hans-TW"
    /// fails the lookahead and falls to Traditional.
    /// </summary>
    public static IReadOnlyList<LanguageInfo> KnownLanguages { get; } =
    [
        Known(LanguageEnum.German, "Deutsch", "^de", ".", ","),
        Known(LanguageEnum.English, "English", "^en", ",", "."),
        Known(LanguageEnum.Spanish, "Español", "^es", ".", ","),
        Known(LanguageEnum.French, "Français", "^fr", NarrowSpace, ","),
        Known(LanguageEnum.Italian, "Italiano", "^it", ".", ","),
        Known(LanguageEnum.Portuguese, "Português", "^pt", ".", ","),
        Known(LanguageEnum.Russian, "Pусский", "^ru", NarrowSpace, ","),
        Known(LanguageEnum.Turkish, "Türkçe", "^tr", ".", ","),
        Known(LanguageEnum.Arabic, "العربية", "^ar", ",", "."),
        Known(LanguageEnum.Japanese, "日本語", "^ja", ",", "."),
        Known(LanguageEnum.ChineseSimplified, "简体中文", "^zh-Hans(?!(-TW)|(-HK)|(-MO))", ",", "."),
        Known(LanguageEnum.ChineseTraditional, "繁體中文", "^zh-(Hant|.*TW|.*HK|.*MO)", ",", "."),
        Known(LanguageEnum.Korean, "한국어", "^ko", ",", "."),
        Known(LanguageEnum.Romanian, "Română", "^ro", ".", ","),
        Known(LanguageEnum.Ukrainian, "Українська", "^uk", NarrowSpace, ","),
    ];

    /// <summary>Describes the language of a table by the table's id.</summary>
    public static LanguageInfo Create(string id) =>
        FindLanguageInfo(KnownLanguages, id) is { } known
            ? known with { Id = id }
            : new LanguageInfo(id, LanguageEnum.Unknown, id, Pattern("^" + Regex.Escape(id)), CultureInfo.InvariantCulture);

    /// <summary>
    /// The first match wins, so the order of the list decides when several entries fit.
    /// </summary>
    public static LanguageInfo? FindLanguageInfo(IEnumerable<LanguageInfo> languages, string id) =>
        languages.FirstOrDefault(language => language.Regex.IsMatch(id));

    public static LanguageInfo? FindLanguageInfo(IEnumerable<LanguageInfo> languages, LanguageEnum language) =>
        languages.FirstOrDefault(candidate => candidate.Language == language);

    // Sets only the number format, because the program is built without culture data.
    private static LanguageInfo Known(LanguageEnum language, string displayName, string pattern, string group, string point)
    {
        // InvariantCulture itself cannot be changed, hence the clone. It is sealed again below
        // because callers share it. German then writes 1234.5 with format N1 as 1.234,5.
        var culture = (CultureInfo)CultureInfo.InvariantCulture.Clone();
        (culture.NumberFormat.NumberGroupSeparator, culture.NumberFormat.NumberDecimalSeparator) = (group, point);
        return new LanguageInfo("", language, displayName, Pattern(pattern), CultureInfo.ReadOnly(culture));
    }

    /// <summary>
    /// Ignores case without using the current culture's rules, so "PT-br" matches on any device.
    /// </summary>
    private static Regex Pattern(string pattern) => new(pattern, RegexOptions.IgnoreCase | RegexOptions.CultureInvariant);
}
