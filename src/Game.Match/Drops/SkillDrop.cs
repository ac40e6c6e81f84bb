using Game.Match.Skills;

namespace Game.Match.Drops;

/// <summary>A skill that falls when its owner dies, and in which rarity.</summary>
public partial record struct SkillDrop
{
    [Field] public SkillObject SkillObject { get; set; }

    [Field] public SkillRarity Rarity { get; set; }
}
