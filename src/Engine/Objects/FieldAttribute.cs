namespace Engine;

/// <summary>Marks a field that templates and assets can set and that copies take over.</summary>
/// <remarks>In an asset or a record inside it, a partial property loads the assets that content names there when it is first read.</remarks>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class FieldAttribute : Attribute
{
    /// <summary>Further names under which content may set the field, separated by spaces.</summary>
    public string? Alias { get; init; }
}

/// <summary>Marks a method that content may wire to an event or call from an animation clip.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class HandlerAttribute : Attribute
{
    /// <summary>Further names under which content may call the method, separated by spaces.</summary>
    public string? Alias { get; init; }
}
