namespace Game.Match.Abilities;

/// <summary>Defines which targets an effect may touch.</summary>
public sealed partial class InteractionTable
{
    /// <summary>True until content sets a value. Another table then applies instead.</summary>
    public bool IsDefault { get; set; } = true;

    [Field] public bool AffectPlayersOnly { get; set; }
    [Field] public bool AffectAllies { get; set; }
    [Field] public bool AffectEnemies { get; set; }

    /// <summary>Whether to include players with a lasting immunity.</summary>
    [Field] public bool AffectImmunityPlayers { get; set; }

    /// <summary>Whether to include players who are immune for a moment, such as during a dodge.</summary>
    [Field] public bool AffectQuickImmunityPlayer { get; set; }

    [Field] public bool AffectOnKnockout { get; set; }
    [Field] public bool AffectInvincible { get; set; }
    [Field] public bool AffectUnderWater { get; set; }
    [Field] public bool AffectOnWater { get; set; }
    [Field] public bool AffectFlying { get; set; }
    [Field] public bool AffectSelf { get; set; }

    /// <summary>Whether to exclude minions and carried children.</summary>
    [Field] public bool AffectOnlyParentCharacters { get; set; }

    [Field] public bool SkipInsideBarrel { get; set; }
    [Field] public bool AffectOnlyVisibleCharacters { get; set; }
}
