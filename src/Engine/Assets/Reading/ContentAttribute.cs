namespace Engine;

/// <summary>An attribute of a content element.</summary>
public sealed class ContentAttribute(string name, string value, int line)
{
    public string Name => name;
    public string Value => value;
    public int Line => line;

    /// <summary>Somebody read it; what nobody reads is a mistake of the author.</summary>
    public bool IsTaken { get; set; }
}
