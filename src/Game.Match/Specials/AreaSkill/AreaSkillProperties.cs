using Game.Match.Weapons;

namespace Game.Match.Specials;

/// <summary>Whom an area that a special opens takes for inside, and what ends it early.</summary>
public sealed partial class AreaSkillProperties : PlayerFilter
{
    [Field] public bool StopWhenDie { get; private set; }

    [Field] public bool StopWhenKnockout { get; private set; }

    /// <summary>Nothing but players counts.</summary>
    [Field] public bool AffectPlayersOnly { get; private set; } = true;

    /// <summary>The player who carries the area counts, too.</summary>
    [Field] public bool SelfInflicted { get; private set; }
}
