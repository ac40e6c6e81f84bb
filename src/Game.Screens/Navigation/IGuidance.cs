namespace Game.Screens.Navigation;

/// <summary>Leads the player over any screen.</summary>
public interface IGuidance
{
    /// <summary>There is something that the player has to do first; the back key does not lead him away from it.</summary>
    bool IsLeading { get; }
}
