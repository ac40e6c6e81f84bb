namespace Game.Platform.Texts;

/// <summary>The languages that are known by name.</summary>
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
