namespace Game.Match.Simulation;

/// <summary>Runs once a tick; <see cref="ExecutionDependencyAttribute"/> puts it behind others.</summary>
public interface IGameFixedUpdateObserver
{
    void FixedUpdateLoop();
}
