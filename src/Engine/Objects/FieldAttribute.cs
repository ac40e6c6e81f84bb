namespace Engine;

/// <summary>Marks a field that a template or an asset sets and that a copy takes over.</summary>
/// <remarks>A partial property of an asset, or of a record in it, loads the assets that content names there when somebody first looks.</remarks>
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
