namespace Engine;

/// <summary>Tells a loader's caller what is wrong with the content, and in which line.</summary>
public sealed class ContentException(int line, string message) : FormatException(message)
{
    public int Line => line;
}
