using System.Text.RegularExpressions;

namespace Engine;

/// <summary>Something wrong in a content file.</summary>
public sealed record ContentProblem(string File, int Line, string Text)
{
    /// <summary>It is gone as soon as another one is, which says more.</summary>
    public bool IsConsequence { get; init; }

    /// <summary>Blames the first line of a file in which a word stands; none when it does not.</summary>
    public static ContentProblem? At(string file, byte[] content, string word, string text)
    {
        var written = new TextAsset(content).Text;
        return Regex.Match(written, $@"(?<!\w){Regex.Escape(word)}(?!\w)") is { Success: true } found
            ? new ContentProblem(file, written.AsSpan(0, found.Index).Count('\n') + 1, text)
            : null;
    }

    /// <inheritdoc cref="Spelling.Hint"/>
    public static string Hint(string name, IEnumerable<string> known) => Spelling.Hint(name, known);

    public override string ToString() => $"{File}({Line}): {Text}";
}

/// <summary>Tells a loader's caller what is wrong with the content, and in which line.</summary>
public sealed class ContentException(int line, string message) : FormatException(message)
{
    public int Line => line;
}
