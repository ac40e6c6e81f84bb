using Engine.Ui;
using Game.Platform.Device;
using Game.Platform.Sound;
using Game.Platform.Texts;

namespace Game.Platform.Preferences;

/// <summary>The languages that players can choose, and the default one.</summary>
public static partial class LocalizationPreferences
{
    private const string DefaultLanguage = "zh-CN";

    /// <summary>The name of each language in that language, and its English name for devices without a font for its script.</summary>
    private static readonly OrderedDictionary<string, (string Own, string English)> LanguageNames = new()
    {
        ["en"] = ("English", "English"),
        ["de"] = ("Deutsch", "German"),
        ["es-MX"] = ("Español", "Spanish"),
        ["fr"] = ("Français", "French"),
        ["it"] = ("Italiano", "Italian"),
        ["ja"] = ("日本語", "Japanese"),
        ["ko"] = ("한국어", "Korean"),
        ["pt-BR"] = ("Português", "Portuguese"),
        ["ro"] = ("Română", "Romanian"),
        ["ru"] = ("Pусский", "Russian"),
        ["tr"] = ("Türkçe", "Turkish"),
        ["zh-CN"] = ("简体中文", "Chinese"),
        ["zh-TW"] = ("繁體中文", "Traditional Chinese"),
    };

    private static readonly (string Alias, string Id)[] LanguageFallbacks =
        [("de-DE", "de"), ("ru-RU", "ru"), ("fr-FR", "fr"), ("en-US", "en"), ("es-419", "es-MX"), ("zh-Hans", "zh-CN"), ("zh-Hant", "zh-TW")];

    private static readonly (string Region, string Id)[] ChineseLanguageFallbacks =
        [("TW", "zh-TW"), ("HK", "zh-TW"), ("MO", "zh-TW"), ("SG", "zh-CN"), ("CN", "zh-CN")];

    [Dependency] private static partial IGlyphs Glyphs { get; }

    /// <summary>Languages that menus leave out.</summary>
    public static IReadOnlyList<string> IgnoredLanguages { get; } = ["ar"];

    /// <summary>The languages that come with the program.</summary>
    public static List<string> EnabledLanguages => [.. LocalizationManager.BuildTimeLanguages.Select(static language => language.Id)];

    /// <summary>All languages that clans and players can name as theirs, including those without translations.</summary>
    public static List<string> AllLanguages => [.. LanguageNames.Keys];

    public static string GetLanguageName(string code) =>
        FindLanguageName(code) ?? FindLanguageName(Find(LanguageFallbacks, alias => alias == code) ?? "") ?? "???";

    public static string GetLanguageNameOrDefault(string key) => FindLanguageName(key) ?? LanguageNames["en"].Own;

    /// <summary>The default language of a player, by the device's language and region.</summary>
    public static string GetSystemLanguage()
    {
        var candidate = $"{Region.Locale}-{Region.Id}";
        var enabled = EnabledLanguages;
        if (enabled.Contains(candidate))
            return candidate;

        return (candidate.StartsWith("zh", StringComparison.Ordinal) ? FindEnabled(ChineseLanguageFallbacks, candidate.Contains) : null)
            ?? FindEnabled(LanguageFallbacks, alias => candidate.StartsWith(alias, StringComparison.Ordinal))
            ?? enabled.Find(static id => id.StartsWith(Region.Locale, StringComparison.Ordinal))
            ?? DefaultLanguage;

        string? FindEnabled((string Name, string Id)[] fallbacks, Func<string, bool> fits) =>
            Find([.. fallbacks.Where(fallback => enabled.Contains(fallback.Id))], fits);
    }

    private static string? FindLanguageName(string code) =>
        !LanguageNames.TryGetValue(code, out var name) ? null : Glyphs.CanWrite(name.Own) ? name.Own : name.English;

    private static string? Find((string Name, string Id)[] fallbacks, Func<string, bool> fits) =>
        fallbacks.Where(fallback => fits(fallback.Name)).Select(static fallback => fallback.Id).FirstOrDefault();
}
