namespace Game.Match.Simulation;

/// <summary>Lets a class's <see cref="IGameFixedUpdateObserver.FixedUpdateLoop"/> run after those of other classes.</summary>
/// <remarks>Overrides inherit the attribute of the overridden method, unless they have one of their own.</remarks>
[AttributeUsage(AttributeTargets.Method)]
public sealed class ExecutionDependencyAttribute(params Type[] dependencies) : Attribute
{
    public IReadOnlyList<Type> Dependencies { get; } = dependencies;
}
