using Game.Match.Skills;

namespace Game.Match.Inventory;

/// <summary>A skill that its owner has from the start.</summary>
public sealed partial class InitialSkill
{
    [Field] public SkillObject SkillObject { get; set; } = null!;

    [Field] public SkillRarity Rarity { get; set; }
}
