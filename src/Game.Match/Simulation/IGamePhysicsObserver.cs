namespace Game.Match.Simulation;

/// <summary>Takes part in every physics step of a match.</summary>
public interface IGamePhysicsObserver
{
    void OnBeforePhysics();

    void OnAfterPhysics();

    /// <summary>Asks for one more step in this tick; must become false after finitely many.</summary>
    bool PendingPhysicsStep();
}
