namespace Game.Platform.Texts;

/// <summary>The loaded tables: that of the player's language and that of the fallback language.</summary>
public sealed class LanguagesContainer
{
    private readonly Dictionary<string, LanguageData> _languages = [];
    private string _preferredLanguageId = "";
    private string _fallbackLanguageId = "";

    /// <summary>Adds the texts of a table to those of its language, replacing older ones. Ignores languages that were not chosen.</summary>
    public void AddLanguage(string languageId, LanguageData table)
    {
        if (languageId.Length == 0 || (languageId != _preferredLanguageId && languageId != _fallbackLanguageId))
            return;

        if (!_languages.TryGetValue(languageId, out var known))
            _languages.Add(languageId, known = []);

        foreach (var (key, text) in table)
            known[key] = text;

        known.Remove(LanguageData.VersionKey);
    }

    /// <summary>Sets the preferred and the fallback language, and drops all others.</summary>
    public void SetPreferredLanguage(string languageId, string fallback)
    {
        (_preferredLanguageId, _fallbackLanguageId) = (languageId, fallback);
        foreach (var id in _languages.Keys.Where(id => id != languageId && id != fallback).ToArray())
            _languages.Remove(id);
    }

    public LanguageData? TryGetLanguage(string languageId) => _languages.GetValueOrDefault(languageId);

    /// <summary>Returns the text of a key. The fallback language serves only while the requested one has no table at all.</summary>
    public string? TryGetRawValue(string requestedLanguageId, string key) =>
        (TryGetLanguage(requestedLanguageId) ?? TryGetLanguage(_fallbackLanguageId))?.GetValueOrDefault(key);
}
