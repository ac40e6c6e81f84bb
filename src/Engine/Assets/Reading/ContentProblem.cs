namespace Engine;

/// <summary>Something wrong in a content file.</summary>
public sealed record ContentProblem(string File, int Line, string Text)
{
    public override string ToString() => $"{File}({Line}): {Text}";
}
