namespace Game.Match.Skills;

/// <summary>The rarity of a skill, which decides the strength of its values. Weapons begin with <see cref="Uncommon"/>.</summary>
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
