namespace Engine;

/// <summary>Marks a partial value type that remembers settings of another type: each field holds the property of its name.</summary>
/// <remarks>The compiler writes the constructor that reads them and the method that writes back whatever can be written.</remarks>
[AttributeUsage(AttributeTargets.Struct)]
public sealed class SnapshotAttribute(Type source) : Attribute
{
    public Type Source => source;

    /// <summary>The name of the method that writes the settings back.</summary>
    public string Populate { get; init; } = "PopulateModule";
}
