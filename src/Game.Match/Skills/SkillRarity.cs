namespace Game.Match.Skills;

/// <summary>How good one copy of a skill is.</summary>
public enum SkillRarity : byte
{
    None = 0,
    Common = 1,
    Uncommon = 2,
    Rare = 3,
    Epic = 4,
    Legendary = 5,
    Unique = 6,
}
