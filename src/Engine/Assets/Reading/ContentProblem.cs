using System.Text.RegularExpressions;

namespace Engine;

/// <summary>Something wrong in a content file.</summary>
public sealed record ContentProblem(string File, int Line, string Text)
{
    /// <summary>Whether the problem only follows from another one, and disappears when that one is solved.</summary>
    public bool IsConsequence { get; init; }

    /// <summary>A problem at the first line of a file that holds a word; null when no line does.</summary>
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

/// <summary>Thrown by loaders for wrong content, with the line of the mistake.</summary>
public sealed class ContentException(int line, string message) : FormatException(message)
{
    public int Line => line;
}
