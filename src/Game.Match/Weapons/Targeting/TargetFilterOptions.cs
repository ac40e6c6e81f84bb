namespace Game.Match.Weapons;

/// <summary>Whom an aimed skill may take as its target.</summary>
public sealed partial class TargetFilterOptions : DataAsset
{
    [Field] public LayerMask LayerMask { get; private set; }

    /// <summary>Nobody behind cover.</summary>
    [Field] public bool OnlyUnblockedTargets { get; private set; }

    /// <summary>What gives cover.</summary>
    [Field] public LayerMask BlockingLayer { get; private set; }

    /// <summary>No enemies.</summary>
    [Field] public bool AffectAllies { get; private set; }

    /// <summary>No friends.</summary>
    [Field] public bool AffectEnemies { get; private set; }

    [Field] public bool AffectImmunityPlayers { get; private set; }
    [Field] public bool AffectQuickImmunityPlayer { get; private set; }
    [Field] public bool AffectOnKnockout { get; private set; }
    [Field] public bool AffectWhenInvincible { get; private set; }
    [Field] public bool AffectWhenUnderWater { get; private set; }
    [Field] public bool AffectWhenOnWater { get; private set; }
    [Field] public bool AffectWhenFlying { get; private set; }
    [Field] public bool AffectInvisible { get; private set; }

    /// <summary>Of things, only those that can be broken.</summary>
    [Field] public bool OnlyObstaclesWithHealthController { get; private set; }
}
