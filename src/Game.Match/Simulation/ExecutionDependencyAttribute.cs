namespace Game.Match.Simulation;

/// <summary>Marks a class's <see cref="IGameFixedUpdateObserver.FixedUpdateLoop"/> as running after those of other classes.</summary>
/// <remarks>Overrides keep the declaration of the method that they override unless they have one of their own.</remarks>
[AttributeUsage(AttributeTargets.Method)]
public sealed class ExecutionDependencyAttribute(params Type[] dependencies) : Attribute
{
    public IReadOnlyList<Type> Dependencies { get; } = dependencies;
}
