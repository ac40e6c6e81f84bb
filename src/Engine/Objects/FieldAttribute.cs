namespace Engine;

/// <summary>Marks a field that a template or an asset sets and that a copy takes over.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class FieldAttribute : Attribute
{
    /// <summary>Further names under which content may set the field, separated by spaces.</summary>
    public string? Alias { get; init; }
}
