using System.Text.Json.Serialization;

namespace Game.Platform.Texts;

/// <summary>Tells which tables come with the program.</summary>
public sealed record MetaData
{
    /// <summary>In the order in which menus offer them.</summary>
    [JsonPropertyName("build_time_languages")] public List<string> BuildTimeLanguages { get; init; } = [];

    [JsonPropertyName(LanguageData.VersionKey)] public string Version { get; init; } = "";
}
