namespace Game.Match.Input;

/// <summary>Where an input is carried out, which decides the steps that run there.</summary>
public enum InputSide
{
    /// <summary>The player's own program, at once; a host, too: all steps.</summary>
    Owner,

    /// <summary>The player's own program until the server agrees: only what announces the action.</summary>
    OwnerWaiting,

    /// <summary>The player's own program once the server has agreed: the rest.</summary>
    OwnerConfirmed,

    /// <summary>A dedicated server: what changes the game.</summary>
    Server,

    /// <summary>The programs of those who see the player: what shows the action.</summary>
    Observer,
}
