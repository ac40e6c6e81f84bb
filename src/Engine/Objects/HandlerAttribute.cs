namespace Engine;

/// <summary>Marks a method that content may wire to an event or call from an animation clip.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class HandlerAttribute : Attribute
{
    /// <summary>Further names under which content may call the method, separated by spaces.</summary>
    public string? Alias { get; init; }
}
