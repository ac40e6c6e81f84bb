namespace Game.Screens.Hud;

/// <summary>The phase of the match for the player, which determines the elements on the screen.</summary>
public enum HudLayout
{
    Playing,

    /// <summary>The player has just died.</summary>
    Fallen,

    /// <summary>The player watches others.</summary>
    Watching,

    /// <summary>The match is over.</summary>
    Over,
}
