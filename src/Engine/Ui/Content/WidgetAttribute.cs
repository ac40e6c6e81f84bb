namespace Engine.Ui;

/// <summary>
/// Marks a component whose element in content creates a canvas element of its own, instead of a component on the surrounding object.
/// </summary>
/// <remarks>Components with a default template do not need the attribute.</remarks>
/// <param name="element">Another name for the element; the class name then still creates an ordinary component.</param>
[AttributeUsage(AttributeTargets.Class)]
public sealed class WidgetAttribute(string? element = null) : Attribute
{
    public string? Element => element;

    /// <summary>The field that is set when a style's part is set by its name alone, as in icon="chest".</summary>
    public string? Value { get; init; }

    /// <summary>Whether the element stands for the whole template in which it is written.</summary>
    public bool IsWhole { get; init; }
}
