namespace Game.Match.Abilities;

/// <summary>Whom an effect may touch.</summary>
public sealed partial class InteractionTable
{
    /// <summary>Nobody chose anything: another table counts.</summary>
    public bool IsDefault { get; set; } = true;

    [Field] public bool AffectPlayersOnly { get; set; }
    [Field] public bool AffectAllies { get; set; }
    [Field] public bool AffectEnemies { get; set; }

    /// <summary>Also who has an immunity that lasts.</summary>
    [Field] public bool AffectImmunityPlayers { get; set; }

    /// <summary>Also who is immune for a moment.</summary>
    [Field] public bool AffectQuickImmunityPlayer { get; set; }

    [Field] public bool AffectOnKnockout { get; set; }
    [Field] public bool AffectInvincible { get; set; }
    [Field] public bool AffectUnderWater { get; set; }
    [Field] public bool AffectOnWater { get; set; }
    [Field] public bool AffectFlying { get; set; }
    [Field] public bool AffectSelf { get; set; }

    /// <summary>No minions and no carried children.</summary>
    [Field] public bool AffectOnlyParentCharacters { get; set; }

    [Field] public bool SkipInsideBarrel { get; set; }
    [Field] public bool AffectOnlyVisibleCharacters { get; set; }
}
