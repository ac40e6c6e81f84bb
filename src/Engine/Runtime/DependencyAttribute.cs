namespace Engine;

/// <summary>Gives a partial property the runtime's service of its type: <c>[Dependency] private partial Shop Shop { get; }</c>.</summary>
/// <remarks>
/// The service is looked up at each use, so it may be replaced at any time, and is created at its first use.
/// A nullable property does not create an instance of a class: it is null until other code has done so. If its type is an interface,
/// it is null where no class provides the interface and none was set.
/// </remarks>
[AttributeUsage(AttributeTargets.Property)]
public sealed class DependencyAttribute : Attribute;

/// <summary>Registers a class as the implementation of an interface or a base class, for all properties of that type.</summary>
public sealed class ServiceAttribute<TService> : ClassAttribute<TService> where TService : class
{
    /// <summary>Whether the class is used only if no other class provides the service.</summary>
    public bool IsDefault { get; init; }
}
