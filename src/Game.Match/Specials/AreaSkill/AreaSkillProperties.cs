using Game.Match.Weapons;

namespace Game.Match.Specials;

/// <summary>The objects that count as inside a special's area, and the events that end it early.</summary>
public sealed partial class AreaSkillProperties : PlayerFilter
{
    [Field] public bool StopWhenDie { get; private set; }

    [Field] public bool StopWhenKnockout { get; private set; }

    /// <summary>Whether only players count.</summary>
    [Field] public bool AffectPlayersOnly { get; private set; } = true;

    /// <summary>Whether the owner of the area counts, too.</summary>
    [Field] public bool SelfInflicted { get; private set; }
}
