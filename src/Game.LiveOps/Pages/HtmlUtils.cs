/*
 * Turns raw tag names and attribute text from HtmlParser into usable values. DecodeHtml makes two
 * passes with the shared Replace scanner, which finds a mark and lets DecodeByCode or DecodeByName
 * say how many characters to replace and with what. DecodeByName skips lt, gt, quot and amp, which
 * are replaced afterwards in that order. The methods keep no state.
 */
using System.Net;
using System.Text;

namespace Game.LiveOps.Pages;

/// <summary>Helpers for tag names, entities and characters.</summary>
public static class HtmlUtils
{
    private const int LongestName = 8;

    /// <summary>Void elements, which never have content.</summary>
    public static bool IsSingleTag(string tagName) => tagName
        is "area" or "base" or "basefont" or "br" or "col" or "frame" or "hr" or "img" or "input" or "isindex" or "link" or "meta" or "param";

    /// <summary>Replaces character references, numeric ones first and "&amp;amp;" last, so that "&amp;amp;lt;" ends as "&amp;lt;".</summary>
    public static string DecodeHtml(string text)
    {
        if (!text.Contains('&'))
            return text;

        // The second pass sees the output of the first, so "&#38;eacute;" becomes "&eacute;" and
        // then "é".
        text = Replace(text, "&#", DecodeByCode);
        text = Replace(text, "&", DecodeByName);
        return text.Replace("&lt;", "<", StringComparison.Ordinal).Replace("&gt;", ">", StringComparison.Ordinal)
            .Replace("&quot;", "\"", StringComparison.Ordinal).Replace("&amp;", "&", StringComparison.Ordinal);
    }

    /// <summary>True for Chinese and Japanese characters, which allow a line break before and after them.</summary>
    public static bool IsAsianCharacter(char letter) => letter is >= '\u4e00' and <= '\ufa2d';

    /// <summary>
    /// If decode returns a null character, the mark stays as it is and the search goes on one
    /// character later. Otherwise the length must be above zero, or the loop would not advance.
    /// </summary>
    private static string Replace(string text, string mark, Func<string, int, (int Length, string? Character)> decode)
    {
        var result = new StringBuilder();
        var from = 0;
        for (var at = text.IndexOf(mark, StringComparison.Ordinal); at >= 0; at = text.IndexOf(mark, at, StringComparison.Ordinal))
        {
            var (length, character) = decode(text, at);
            if (character == null)
            {
                at++;
                continue;
            }

            result.Append(text, from, at - from).Append(character);
            from = at += length;
        }

        return from == 0 ? text : result.Append(text, from, text.Length - from).ToString();
    }

    private static (int Length, string? Character) DecodeByCode(string text, int at)
    {
        var start = at + 2;
        var isHex = start + 1 < text.Length && text[start] is 'x' or 'X';
        if (isHex)
            start++;

        var end = start;
        var code = 0u;
        // The cap is one above the highest code point, so long runs of digits cannot overflow and
        // stay invalid for Rune. "&#x41;" gives 4, then 4 * 16 + 1 = 65, which is "A".
        for (; end < text.Length && (isHex ? char.IsAsciiHexDigit(text[end]) : char.IsAsciiDigit(text[end])); end++)
            code = Math.Min(code * (isHex ? 16u : 10u) + (uint)Convert.ToInt32(text[end].ToString(), 16), 0x110000);

        if (end < text.Length && text[end] == ';')
            end++;

        // Surrogates and codes that are too large give an empty string, not null, so the reference
        // vanishes from the text.
        return (end - at, Rune.TryCreate(code, out var rune) ? rune.ToString() : "");
    }

    private static (int Length, string? Character) DecodeByName(string text, int at)
    {
        // Looks at nine characters at most: a name of up to eight and its ";".
        var length = text.AsSpan(at + 1, Math.Min(LongestName + 1, text.Length - at - 1)).IndexOf(';');
        var name = length < 0 ? "" : text.Substring(at + 1, length);
        if (name is "nbsp")
            return (6, " ");

        // Do not decode these names: existing pages were written for a parser that leaves them unchanged.
        if (name is "" or "amp" or "lt" or "gt" or "quot" or "alefsym" or "dArr" or "emsp" or "ensp" or "frasl" or "hArr" or "image" or "lArr"
            or "lang" or "lrm" or "rArr" or "rang" or "real" or "rlm" or "thinsp" or "uArr" or "weierp" or "zwj" or "zwnj")
            return default;

        var reference = $"&{name};";
        var character = WebUtility.HtmlDecode(reference);
        // HtmlDecode returns unknown names unchanged; they stay in the text.
        return character == reference ? default : (reference.Length, character);
    }
}
