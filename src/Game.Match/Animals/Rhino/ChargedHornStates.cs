namespace Game.Match.Animals;

/// <summary>What a rhino's charge is at, and what happens in it.</summary>
public enum ChargedHornStates
{
    None,

    /// <summary>It paws the ground.</summary>
    PreDash,

    /// <summary>It charges.</summary>
    Dash,

    /// <summary>Only shown: somebody was hit.</summary>
    PlayerHit,

    /// <summary>The charge has come to its end, perhaps at a wall.</summary>
    WallHit,
}
