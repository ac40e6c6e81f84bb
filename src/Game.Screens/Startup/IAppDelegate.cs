namespace Game.Screens.Startup;

/// <summary>The running game as a whole, as its screens see it.</summary>
public interface IAppDelegate
{
    /// <summary>What testers have asked their account to be like since the program began, across new starts of the game.</summary>
    UnlockMode UnlockMode { get => UnlockMode.None; set { } }

    /// <summary>Ends everything that runs for this player and begins anew, as if the program had just started.</summary>
    void RestartGame();
}

/// <summary>How far the player of an account for testers has come.</summary>
public enum UnlockMode
{
    None,
    UnlockFull,
    Lvl1Solo,
    Lvl1Team,
    MidLevel,
    HighLevel,
}
