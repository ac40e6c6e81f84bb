using System.Text;
using System.Text.RegularExpressions;

namespace Game.Platform.Texts;

/// <summary>Prepares texts for labels, which draw letters in the given order.</summary>
public static partial class LocalizationSupport
{
    public static bool IsRightToLeft(LanguageEnum language) => language == LanguageEnum.Arabic;

    /// <summary>Shapes the text between tags, placeholders and line breaks, which stay unchanged.</summary>
    public static string ApplyLanguageSupport(string text, LanguageEnum language)
    {
        if (!IsRightToLeft(language))
            return text;

        var result = new StringBuilder(text.Length);
        var end = 0;
        foreach (Match mark in Marks.Matches(text))
        {
            result.Append(ArabicShaper.Shape(text[end..mark.Index])).Append(mark.ValueSpan);
            end = mark.Index + mark.Length;
        }

        return result.Append(ArabicShaper.Shape(text[end..])).ToString();
    }

    /// <summary>Removes the quotes around colours in tags, which labels do not understand.</summary>
    public static string RemoveUnnecessaryHtmlQuotes(string text) =>
        text.Contains("color=\"#", StringComparison.Ordinal) ? QuotedColors.Replace(text, static tag => tag.Value.Replace("\"", "")) : text;

    [GeneratedRegex("<color=\"#.*?>", RegexOptions.Singleline)]
    private static partial Regex QuotedColors { get; }

    [GeneratedRegex(@"\r\n|[\r\n|]|\[.*?\]|\{.*?\}|</?b>|<size=\d+%?>|</size>|<color=""?#.*?>|</color>")]
    private static partial Regex Marks { get; }
}
