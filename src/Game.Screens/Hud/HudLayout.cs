namespace Game.Screens.Hud;

/// <summary>What a player has to do with the match, which decides what he sees over it.</summary>
public enum HudLayout
{
    Playing,

    /// <summary>He has just been killed.</summary>
    Fallen,

    /// <summary>He looks at the others.</summary>
    Watching,

    /// <summary>Somebody has won.</summary>
    Over,
}
