using Game.Match.Skills;

namespace Game.Match.Animals;

/// <summary>Which things a tongue fetches, and from where.</summary>
public sealed partial class AttractionTaste
{
    [Field] public float Radius { get; private set; } = 6;

    /// <summary>What lies so near to somebody of the team, he can take by himself.</summary>
    [Field] public float IgnoreRadius { get; private set; } = 1.5f;

    /// <summary>Besides consumables, which are always welcome.</summary>
    [Field] public List<SkillCategory> Categories { get; private set; } = [];

    /// <summary>Med-kits come before everything else.</summary>
    [Field] public bool DoesHealHasPriority { get; private set; }

    /// <summary>Degrees between both edges of the part of the ground ahead that counts.</summary>
    [Field] public float Angle { get; private set; } = 120;
}
