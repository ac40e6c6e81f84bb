namespace Game.Match.Players;

/// <summary>Called when its object becomes the player that this client controls or watches.</summary>
public interface IPostPlayerSetupCallback
{
    void PostPlayerSetup();
}
