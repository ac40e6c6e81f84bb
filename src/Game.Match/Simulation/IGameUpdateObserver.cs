namespace Game.Match.Simulation;

/// <summary>Runs once a rendered frame, after the frame's ticks.</summary>
public interface IGameUpdateObserver
{
    void UpdateLoop();
}
