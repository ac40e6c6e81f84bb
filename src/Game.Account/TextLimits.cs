namespace Game.Account;

/// <summary>Shortens what players have written.</summary>
public static class TextLimits
{
    /// <summary>As much of a text as fits into so many UTF-16 units, without half a letter at its end.</summary>
    public static string Shorten(this string text, int limit) =>
        text.Length <= limit ? text : text[..(char.IsHighSurrogate(text[limit - 1]) ? limit - 1 : limit)];
}
