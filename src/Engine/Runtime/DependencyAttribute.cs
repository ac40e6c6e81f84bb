namespace Engine;

/// <summary>Gives a partial property the runtime's service of its type: <c>[Dependency] private partial Shop Shop { get; }</c>.</summary>
/// <remarks>
/// The service is looked up at each use, so it may be replaced at any time. It is made at its first use. A nullable
/// property is null where no class provides its interface and nobody has put one in place, or as long as nobody has
/// made an object of its class.
/// </remarks>
[AttributeUsage(AttributeTargets.Property)]
public sealed class DependencyAttribute : Attribute;

/// <summary>Says that a class is what others get when they depend on an interface or a base class.</summary>
public sealed class ServiceAttribute<TService> : ClassAttribute<TService> where TService : class
{
    /// <summary>Serves only where no other class does.</summary>
    public bool IsDefault { get; init; }
}
