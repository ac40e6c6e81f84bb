/*
 * Turns JSON into the records of the texts and answers null, after logging the reason, where a
 * document is broken or lacks what its callers rely on. Read catches syntax errors, and the
 * switches above it check the content.
 */
using System.Text.Json;

namespace Game.Platform.Texts;

/// <summary>Reads the JSON documents of the texts, and refuses incomplete ones.</summary>
internal static class JsonApi
{
    /// <summary>
    /// The null case stands first, as the later patterns look at properties. Broken syntax logs two
    /// errors: the parser's message from Read, then the general one here.
    /// </summary>
    public static MetaData? DeserializeMetaData(string json) =>
        Read<MetaData>(json) switch
        {
            null => Refuse<MetaData>("Failed to parse JSON into MetaData"),
            { BuildTimeLanguages: null or [] } => Refuse<MetaData>("MetaData JSON is incomplete (missing build_time_languages)"),
            { Version: null or "" } => Refuse<MetaData>($"MetaData JSON is incomplete (missing {LanguageData.VersionKey})"),
            var metaData => metaData,
        };

    /// <summary>
    /// Version is empty when the table lacks the version key, so such a table is refused.
    /// </summary>
    public static LanguageData? DeserializeLanguage(string json) =>
        Read<LanguageData>(json) switch
        {
            null => Refuse<LanguageData>("Failed to parse JSON into Language"),
            { Version: "" } => Refuse<LanguageData>($"Language JSON is incomplete (missing {LanguageData.VersionKey})"),
            var language => language,
        };

    /// <summary>
    /// Checks syntax only; the caller has to check the fields.
    /// </summary>
    public static LocalizationInfo? DeserializeLocalizationInfo(string json) => Read<LocalizationInfo>(json);

    public static string SerializeLocalizationInfo(LocalizationInfo info) => JsonText.Write(info, indented: true);

    private static T? Read<T>(string json) where T : class
    {
        try
        {
            return JsonText.Read<T>(json);
        }
        catch (JsonException exception)
        {
            return Refuse<T>(exception.Message);
        }
    }

    private static T? Refuse<T>(string reason) where T : class
    {
        Log.Error($"[Fenmoor.Localization.Internal.JsonApi] {reason}");
        return null;
    }
}
