using Game.Match.Skills;

namespace Game.Match.Drops;

/// <summary>Weight of a skill category among the drops.</summary>
public partial record struct DropSkill
{
    [Field] public SkillCategory Category { get; set; }

    /// <summary>Weight of the category; values below 1 count as 1.</summary>
    [Field] public int PercentCategory { get; set; }
}
