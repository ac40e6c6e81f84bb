namespace Engine.Ui;

/// <summary>Makes elements of a component's name stand for a whole canvas element instead of a part of the object around them.</summary>
/// <remarks>A component with a default template needs no mark.</remarks>
/// <param name="element">Another name for the element; that of the class then stays an ordinary component.</param>
[AttributeUsage(AttributeTargets.Class)]
public sealed class WidgetAttribute(string? element = null) : Attribute
{
    public string? Element => element;

    /// <summary>The field that is meant when a style's part is set by its name alone: icon="chest".</summary>
    public string? Value { get; init; }

    /// <summary>Stands for the whole template in which it is written.</summary>
    public bool IsWhole { get; init; }
}
