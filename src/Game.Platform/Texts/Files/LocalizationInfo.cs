using System.Text.Json.Serialization;

namespace Game.Platform.Texts;

/// <summary>Describes a table that can be, or was, downloaded.</summary>
public sealed record LocalizationInfo
{
    [JsonPropertyName("url")] public string Url { get; init; } = "";
    [JsonPropertyName("language")] public string Language { get; init; } = "";

    /// <summary>Counts the files of the service.</summary>
    [JsonPropertyName("version")] public long Version { get; init; }

    [JsonPropertyName("metadata")] public Dictionary<string, string> Metadata { get; init; } = [];

    /// <summary>The version of the texts inside; none when the service does not tell.</summary>
    [JsonIgnore] public string? ContentVersion => Metadata?.GetValueOrDefault(LanguageData.VersionKey);
}
