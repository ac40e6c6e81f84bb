using System.Text.Json.Serialization;

namespace Game.Platform.Texts;

/// <summary>Lists the tables that come with the program.</summary>
public sealed record MetaData
{
    /// <summary>The ids of the languages, in the order of the menus.</summary>
    [JsonPropertyName("build_time_languages")] public List<string> BuildTimeLanguages { get; init; } = [];

    [JsonPropertyName(LanguageData.VersionKey)] public string Version { get; init; } = "";
}
