namespace Game.Screens.Navigation;

/// <summary>The tutorial's guide, which can lead the player on any screen.</summary>
public interface IGuidance
{
    /// <summary>Whether the guide waits for a certain step of the player. The back key is ignored meanwhile.</summary>
    bool IsLeading { get; }
}
