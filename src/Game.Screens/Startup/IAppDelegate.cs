namespace Game.Screens.Startup;

/// <summary>Controls the running game as a whole.</summary>
public interface IAppDelegate
{
    /// <summary>The state that testers have chosen for their account. It survives a restart of the game, but not of the program.</summary>
    UnlockMode UnlockMode { get => UnlockMode.None; set { } }

    /// <summary>Ends everything that belongs to the player, and starts the game again as if the program had just been opened.</summary>
    void RestartGame();
}

/// <summary>The progress of a tester's account.</summary>
public enum UnlockMode
{
    None,
    UnlockFull,
    Lvl1Solo,
    Lvl1Team,
    MidLevel,
    HighLevel,
}
