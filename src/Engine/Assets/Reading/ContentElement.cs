namespace Engine;

/// <summary>An element of a content file with its line, which tracks which of its parts were read.</summary>
public sealed class ContentElement(string name, int line)
{
    public string Name => name;
    public int Line => line;
    public List<ContentAttribute> Attributes { get; } = [];
    public List<ContentElement> Children { get; } = [];

    /// <summary>The text between the tags, trimmed.</summary>
    public string Text { get; set; } = "";

    /// <summary>Whether a loader has read the element; an element that nothing reads is reported as a mistake.</summary>
    public bool IsTaken { get; set; }

    /// <summary>Whether the element names a type: types begin with a capital letter, fields do not.</summary>
    public bool NamesType => char.IsUpper(name[0]);

    /// <summary>Reads an attribute and marks it as read; null when the element lacks it.</summary>
    public string? Take(string attribute) => TakeAttribute(attribute)?.Value;

    public ContentAttribute? TakeAttribute(string attribute)
    {
        foreach (var candidate in Attributes)
        {
            if (candidate.Name != attribute)
                continue;

            candidate.IsTaken = true;
            return candidate;
        }

        return null;
    }

    /// <summary>Copies the element with its attributes and children, all marked as unread.</summary>
    internal ContentElement Copy()
    {
        var copy = new ContentElement(name, line) { Text = Text };
        copy.Attributes.Capacity = Attributes.Count;
        foreach (var attribute in Attributes)
            copy.Attributes.Add(new ContentAttribute(attribute.Name, attribute.Value, attribute.Line));

        copy.Children.Capacity = Children.Count;
        foreach (var child in Children)
            copy.Children.Add(child.Copy());

        return copy;
    }

    /// <summary>Reads an attribute without marking it as read.</summary>
    public string? Peek(string attribute) => Attributes.Find(candidate => candidate.Name == attribute)?.Value;

    /// <summary>Reads all children of a name and marks them as read.</summary>
    public List<ContentElement> TakeChildren(string child)
    {
        var found = Children.FindAll(candidate => candidate.Name == child);
        foreach (var element in found)
            element.IsTaken = true;

        return found;
    }
}
