namespace Game.Match.Animals;

/// <summary>Phases and events of the rhino's charge.</summary>
public enum ChargedHornStates
{
    None,

    /// <summary>The rhino paws the ground before it charges.</summary>
    PreDash,

    /// <summary>The rhino charges.</summary>
    Dash,

    /// <summary>The rhino has hit a player. This is only reported for effects and is never the current phase.</summary>
    PlayerHit,

    /// <summary>The charge has ended, at a wall or because its time was over.</summary>
    WallHit,
}
