using System.Globalization;
using System.Text.RegularExpressions;

namespace Game.Platform.Texts;

public static class RegexUtils
{
    /// <summary>Returns the whole number that the pattern's first group captures, otherwise the fallback.</summary>
    public static int ExtractIntFromRegex(string text, string pattern, int fallbackValue) =>
        int.TryParse(Regex.Match(text, pattern).Groups[1].ValueSpan, NumberStyles.Integer, CultureInfo.InvariantCulture, out var number)
            ? number
            : fallbackValue;
}
