using Game.Platform.Modules;

namespace Game.Platform.Texts;

/// <summary>The settings of the texts.</summary>
public sealed partial class LocalizationData : ModuleData
{
    /// <summary>The language for players whose own language is missing.</summary>
    [Field] public string EnglishLangId { get; set; } = "en";

    /// <summary>Whether texts of right-to-left languages are prepared for labels.</summary>
    [Field] public bool LanguageSpecificSupportEnabled { get; set; } = true;
}
