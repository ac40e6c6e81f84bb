namespace Engine.Ui;

/// <summary>The parsed text of an attribute that contains "{Path}".</summary>
internal sealed record BindingText(BindingPiece[] Pieces)
{
    /// <summary>Whether a text contains a binding; a literal brace is written "{{".</summary>
    public static bool IsIn(string text)
    {
        for (var i = 0; i < text.Length - 1; i++)
        {
            if (text[i] != '{')
                continue;

            if (text[i + 1] != '{')
                return true;

            i++;
        }

        return false;
    }

    /// <summary>Parses a text; null when a brace is not closed.</summary>
    public static BindingText? Parse(string text)
    {
        var pieces = new List<BindingPiece>();
        var plain = "";
        for (var i = 0; i < text.Length; i++)
        {
            if (text[i] is '{' or '}' && i + 1 < text.Length && text[i + 1] == text[i])
                plain += text[i++];
            else if (text[i] != '{')
                plain += text[i];
            else
            {
                var end = text.IndexOf('}', i);
                if (end < 0)
                    return null;

                Flush();
                pieces.Add(BindingPiece.Parse(text[(i + 1)..end]));
                i = end;
            }
        }

        Flush();
        return new BindingText([.. pieces]);

        void Flush()
        {
            if (plain.Length > 0)
                pieces.Add(new BindingPiece(plain, []));

            plain = "";
        }
    }
}

/// <summary>Plain text, or a path to a value: "Price", "!Offer.IsSold", "Price:0.0".</summary>
/// <param name="Text">The text as written, also for error messages.</param>
/// <param name="Path">The names of the members; empty for plain text.</param>
/// <param name="IsNegated">Whether the path begins with "!", which inverts the value.</param>
/// <param name="Format">The format after the colon, if there is one.</param>
internal sealed record BindingPiece(string Text, string[] Path, bool IsNegated = false, string? Format = null)
{
    /// <summary>The path that stands for the row's item or the component itself.</summary>
    public const string Itself = "this";

    public bool IsPlain => Path.Length == 0;

    public static BindingPiece Parse(string text)
    {
        var colon = text.IndexOf(':');
        var path = (colon < 0 ? text : text[..colon]).Trim();
        var isNegated = path.StartsWith('!');
        return new BindingPiece(text, (isNegated ? path[1..] : path).Split('.'), isNegated, colon < 0 ? null : text[(colon + 1)..]);
    }
}
