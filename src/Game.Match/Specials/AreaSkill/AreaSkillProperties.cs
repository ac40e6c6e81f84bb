namespace Game.Match.Specials;

/// <summary>Whom an area that a special opens takes for inside, and what ends it early.</summary>
public sealed partial class AreaSkillProperties : DataAsset
{
    [Field] public bool StopWhenDie { get; private set; }

    [Field] public bool StopWhenKnockout { get; private set; }

    /// <summary>Nothing but players counts.</summary>
    [Field] public bool AffectPlayersOnly { get; private set; } = true;

    /// <summary>Of all players only those of the owner's team count.</summary>
    [Field] public bool AffectAllies { get; private set; }

    /// <summary>Players of the owner's team do not count.</summary>
    [Field] public bool AffectEnemies { get; private set; }

    /// <summary>The player who carries the area counts, too.</summary>
    [Field] public bool SelfInflicted { get; private set; }

    [Field] public bool AffectImmunityPlayers { get; private set; }

    [Field] public bool AffectQuickImmunityPlayer { get; private set; }

    [Field] public bool AffectOnKnockout { get; private set; }

    [Field] public bool AffectWhenInvincible { get; private set; }

    [Field] public bool AffectWhenUnderWater { get; private set; }

    [Field] public bool AffectWhenOnWater { get; private set; }

    [Field] public bool AffectWhenFlying { get; private set; }
}
