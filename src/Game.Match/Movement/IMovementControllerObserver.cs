namespace Game.Match.Movement;

/// <summary>Shows a character that this side does not move itself.</summary>
public interface IMovementControllerObserver
{
    void OnServerStateChange(PlayerState newState);
}
