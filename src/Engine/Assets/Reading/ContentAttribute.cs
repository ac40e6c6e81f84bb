namespace Engine;

/// <summary>An attribute of a content element.</summary>
public sealed class ContentAttribute(string name, string value, int line)
{
    public string Name => name;
    public string Value => value;
    public int Line => line;

    /// <summary>Whether a loader has read the attribute; an attribute that nothing reads is reported as a mistake.</summary>
    public bool IsTaken { get; set; }
}
