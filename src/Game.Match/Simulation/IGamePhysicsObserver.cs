namespace Game.Match.Simulation;

/// <summary>Called before and after every physics step of a match.</summary>
public interface IGamePhysicsObserver
{
    void OnBeforePhysics();

    void OnAfterPhysics();

    /// <summary>Whether another physics step is needed in this tick. Must become false after a finite number of steps.</summary>
    bool PendingPhysicsStep();
}
