/*
 * Names languages for code to compare; English is the default value, while Unknown has to be
 * assigned explicitly.
 */
namespace Game.Platform.Texts;

/// <summary>The languages that code can name.</summary>
public enum LanguageEnum
{
    English,
    Portuguese,
    ChineseSimplified,
    ChineseTraditional,
    Japanese,
    Spanish,
    Korean,
    Italian,
    Turkish,
    French,
    German,
    Russian,
    Arabic,
    Romanian,
    Ukrainian,
    Unknown,
}
