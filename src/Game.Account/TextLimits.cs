using System.Globalization;
using System.Text;

namespace Game.Account;

/// <summary>Shortens texts that players have written.</summary>
public static class TextLimits
{
    /// <summary>Cuts a text to a number of UTF-16 code units, without splitting a character.</summary>
    public static string Shorten(this string text, int limit) =>
        text.Length <= limit ? text : text[..(char.IsHighSurrogate(text[limit - 1]) ? limit - 1 : limit)];

    /// <summary>Prepares a text from outside for a log: cuts it, and escapes characters that could start a new line.</summary>
    public static string Quote(this string text, int limit)
    {
        var quoted = new StringBuilder();
        foreach (var letter in text.AsSpan(0, Math.Min(text.Length, limit)))
        {
            if (char.IsControl(letter) || char.GetUnicodeCategory(letter) is UnicodeCategory.LineSeparator or UnicodeCategory.ParagraphSeparator or UnicodeCategory.Format)
                quoted.Append(CultureInfo.InvariantCulture, $"\\u{(int)letter:x4}");
            else
                quoted.Append(letter);
        }

        return quoted.ToString();
    }
}
