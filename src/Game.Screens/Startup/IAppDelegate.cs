namespace Game.Screens.Startup;

/// <summary>The running game as a whole, as its screens see it.</summary>
public interface IAppDelegate
{
    /// <summary>Ends everything that runs for this player and begins anew, as if the program had just started.</summary>
    void RestartGame();
}
