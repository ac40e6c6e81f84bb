namespace Engine;

/// <summary>Something wrong in a content file.</summary>
public sealed record ContentProblem(string File, int Line, string Text)
{
    public override string ToString() => $"{File}({Line}): {Text}";
}

/// <summary>Tells a loader's caller what is wrong with the content, and in which line.</summary>
public sealed class ContentException(int line, string message) : FormatException(message)
{
    public int Line => line;
}
