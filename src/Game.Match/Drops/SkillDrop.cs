using Game.Match.Skills;

namespace Game.Match.Drops;

/// <summary>A skill, with its rarity, that drops when its owner dies.</summary>
public partial record struct SkillDrop
{
    [Field] public SkillObject SkillObject { get; set; }

    [Field] public SkillRarity Rarity { get; set; }
}
