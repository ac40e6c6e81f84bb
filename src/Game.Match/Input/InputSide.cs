namespace Game.Match.Input;

/// <summary>The role of the machine that carries out an input, which decides the steps that run there.</summary>
public enum InputSide
{
    /// <summary>The player's client, at once, or a host: all steps.</summary>
    Owner,

    /// <summary>The player's client before the server's confirmation: only the announcement of the action.</summary>
    OwnerWaiting,

    /// <summary>The player's client after the server's confirmation: the remaining steps.</summary>
    OwnerConfirmed,

    /// <summary>A dedicated server: the steps that change the game.</summary>
    Server,

    /// <summary>The other clients that see the player: the steps that show the action.</summary>
    Observer,
}
