using Game.Platform.Modules;

namespace Game.Platform.Texts;

/// <summary>The settings of the texts.</summary>
public sealed partial class LocalizationData : ModuleData
{
    /// <summary>The language of players whose own one is missing.</summary>
    [Field] public string EnglishLangId { get; set; } = "en";

    /// <summary>Whether languages that run from right to left are prepared for their labels.</summary>
    [Field] public bool LanguageSpecificSupportEnabled { get; set; } = true;
}
