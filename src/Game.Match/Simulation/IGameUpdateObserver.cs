namespace Game.Match.Simulation;

/// <summary>Runs once in each rendered frame, after the frame's ticks.</summary>
public interface IGameUpdateObserver
{
    void UpdateLoop();
}
