namespace Engine.Ui;

/// <summary>The rules for line breaks: at spaces, after hyphens, and between Chinese characters unless punctuation forbids it.</summary>
internal static class LineBreaking
{
    private const string NeverFirst = "，。！？、：；）」』】》〉”’…—～·%％℃,.!?:;)]}";
    private const string NeverLast = "（「『【《〈“‘([{￥$#";

    /// <summary>Whether a line may break between two neighbouring characters.</summary>
    public static bool IsAllowed(char before, char after)
    {
        if (after == ' ')
            return false;

        if (before is ' ' or '\u200b')
            return true;

        // A number keeps its measure word, as in 3只.
        if (NeverFirst.Contains(after) || NeverLast.Contains(before) || (char.IsAsciiDigit(before) && IsIdeographic(after)))
            return false;

        return before == '-' || IsIdeographic(before) || IsIdeographic(after);
    }

    /// <summary>
    /// Whether a character between two right-to-left words takes their direction. Brackets do not, because they would have to be mirrored.
    /// </summary>
    public static bool JoinsWords(char letter) => !char.IsLetter(letter) && !"()[]{}<>\n".Contains(letter);

    /// <summary>True for digits, and for characters between two digits, as in 12:30 or 1.5.</summary>
    public static bool IsInNumber(ReadOnlySpan<char> text, int index) =>
        char.IsDigit(text[index]) || (text[index] is '.' or ',' or ':' or '/' or '-' && index > 0 && index + 1 < text.Length && char.IsDigit(text[index - 1]) && char.IsDigit(text[index + 1]));

    public static bool IsIdeographic(char letter) =>
        letter is >= '\u2e80' and < '\ua000' or >= '\uf900' and < '\ufb00' or >= '\uff00' and < '\uffef' || char.IsSurrogate(letter);
}
