namespace Game.Match.Players;

/// <summary>Hears that its object has become the one that this program plays or watches.</summary>
public interface IPostPlayerSetupCallback
{
    void PostPlayerSetup();
}
