using System.Globalization;
using System.Text;

namespace Game.Account;

/// <summary>Shortens what players have written.</summary>
public static class TextLimits
{
    /// <summary>As much of a text as fits into so many UTF-16 units, without half a letter at its end.</summary>
    public static string Shorten(this string text, int limit) =>
        text.Length <= limit ? text : text[..(char.IsHighSurrogate(text[limit - 1]) ? limit - 1 : limit)];

    /// <summary>Makes a text that somebody else wrote fit for a line of a log: short, and without characters that would begin another line.</summary>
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
