using System.Text.Json.Serialization;

namespace Game.Platform.Texts;

/// <summary>Describes a table that can be downloaded, or was.</summary>
public sealed record LocalizationInfo
{
    [JsonPropertyName("url")] public string Url { get; init; } = "";
    [JsonPropertyName("language")] public string Language { get; init; } = "";

    /// <summary>The version of the file in the service, not of the texts inside.</summary>
    [JsonPropertyName("version")] public long Version { get; init; }

    [JsonPropertyName("metadata")] public Dictionary<string, string> Metadata { get; init; } = [];

    /// <summary>The version of the texts inside. None if the service sends none.</summary>
    [JsonIgnore] public string? ContentVersion => Metadata?.GetValueOrDefault(LanguageData.VersionKey);
}
