using Game.Match.Skills;

namespace Game.Match.Animals;

/// <summary>Selects the items that the tongue pulls.</summary>
public sealed partial class AttractionTaste
{
    [Field] public float Radius { get; private set; } = 6;

    /// <summary>Items within this distance of a team member are left to them, in world units.</summary>
    [Field] public float IgnoreRadius { get; private set; } = 1.5f;

    /// <summary>Categories to pull, in addition to consumables.</summary>
    [Field] public List<SkillCategory> Categories { get; private set; } = [];

    /// <summary>Whether to prefer med-kits to everything else.</summary>
    [Field] public bool DoesHealHasPriority { get; private set; }

    /// <summary>Width in degrees of the area ahead in which items are found.</summary>
    [Field] public float Angle { get; private set; } = 120;
}
