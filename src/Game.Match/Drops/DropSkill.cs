using Game.Match.Skills;

namespace Game.Match.Drops;

/// <summary>How likely skills of a category are to drop, against the others.</summary>
public partial record struct DropSkill
{
    [Field] public SkillCategory Category { get; set; }

    /// <summary>Counts as 1 when it is less.</summary>
    [Field] public int PercentCategory { get; set; }
}
