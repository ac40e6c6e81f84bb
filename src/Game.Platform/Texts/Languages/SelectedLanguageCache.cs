/*
 * Holds the player's language id and its LanguageInfo, both resolved on first use. The id comes
 * from the preferences, with the device's best match as default; the info is then searched among
 * the languages in DataHolder. Choosing another id stores it and clears the info, so that the next
 * request searches again.
 */
using Game.Platform.Device;

namespace Game.Platform.Texts;

/// <summary>The player's language: the stored one, otherwise the one that fits the device.</summary>
public sealed partial class SelectedLanguageCache
{
    [Dependency] private static partial DataHolder DataHolder { get; }
    [Dependency] private partial PreferenceStore Preferences { get; }

    private const string Key = "Localization.SelectedLanguage";

    /// <summary>
    /// A bare "zh" fits neither Chinese pattern, since both need a part after the hyphen. This pair
    /// leads it to Simplified.
    /// </summary>
    private static readonly (string Code, LanguageEnum Language)[] FallbackLocaleLanguages =
        [("en", LanguageEnum.English), ("zh", LanguageEnum.ChineseSimplified)];

    private string _id = "";
    private LanguageInfo? _info;

    private static List<LanguageInfo> Supported => DataHolder.MetaDataLanguageInfos;

    public string GetSelectedLanguageId()
    {
        // An empty id counts as unresolved, so calls made before the languages are known do not
        // fix the result.
        if (_id.Length == 0)
            _id = Preferences.GetString(Key, GetDefaultLanguageId());

        return _id;
    }

    public void SetSelectedLanguageId(string id)
    {
        if (id == _id)
            return;

        Preferences.SetString(Key, id);
        (_id, _info) = (id, null);
    }

    /// <summary>
    /// A failed search leaves null, which is not kept: the next call tries again.
    /// </summary>
    public LanguageInfo? GetSelectedLanguageInfo() => _info ??= LanguageInfo.FindLanguageInfo(Supported, GetSelectedLanguageId());

    public LanguageEnum GetSelectedLanguageEnum() => GetSelectedLanguageInfo()?.Language ?? LanguageEnum.Unknown;

    public static string GetDefaultLanguageId() => GetDefaultLanguageInfo()?.Id ?? "";

    /// <summary>Returns the language that fits the device best, otherwise English. None until the languages are known.</summary>
    public static LanguageInfo? GetDefaultLanguageInfo() =>
        LanguageInfo.FindLanguageInfo(Supported, $"{Region.Locale}-{Region.Id}")
        ?? LanguageInfo.FindLanguageInfo(Supported, Region.Locale)
        ?? FindRelated(Region.Locale)
        ?? LanguageInfo.FindLanguageInfo(Supported, DataHolder.Settings.EnglishLangId);

    private static LanguageInfo? FindRelated(string code) =>
        FallbackLocaleLanguages
            .Where(pair => string.Equals(pair.Code, code, StringComparison.OrdinalIgnoreCase))
            .Select(static pair => LanguageInfo.FindLanguageInfo(Supported, pair.Language))
            .FirstOrDefault(static language => language != null);
}
