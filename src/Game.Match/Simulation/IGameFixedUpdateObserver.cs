namespace Game.Match.Simulation;

/// <summary>Runs once in each tick. <see cref="ExecutionDependencyAttribute"/> sets the order.</summary>
public interface IGameFixedUpdateObserver
{
    void FixedUpdateLoop();
}
