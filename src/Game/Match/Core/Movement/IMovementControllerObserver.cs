namespace Game.Match.Core;

/// <summary>Shows a character that this side does not move itself.</summary>
public interface IMovementControllerObserver
{
    void OnServerStateChange(PlayerState newState);
}
