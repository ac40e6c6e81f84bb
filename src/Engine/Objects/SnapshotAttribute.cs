namespace Engine;

/// <summary>Marks a partial value type that stores settings of another type: each field holds the property of the same name.</summary>
/// <remarks>The source generator writes the constructor that reads the settings and the method that writes them back.</remarks>
[AttributeUsage(AttributeTargets.Struct)]
public sealed class SnapshotAttribute(Type source) : Attribute
{
    public Type Source => source;

    /// <summary>The name of the method that writes the settings back.</summary>
    public string Populate { get; init; } = "PopulateModule";
}
