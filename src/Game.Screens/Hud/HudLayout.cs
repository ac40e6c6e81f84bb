namespace Game.Screens.Hud;

/// <summary>The phase of the match for the player, which determines the elements on the screen.</summary>
public enum HudLayout
{
    Playing,

    /// <summary>The player has just died, and sees the own animal fall.</summary>
    Falling,

    /// <summary>The card about the player's death shows.</summary>
    Fallen,

    /// <summary>The player watches others.</summary>
    Watching,

    /// <summary>The match is over.</summary>
    Over,
}
