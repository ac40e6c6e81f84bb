/*
 * Sorts the causes of a health change in two independent ways: by the skill category they count
 * for, and by whether they are traps. Both are pure lookups on the enum, and an origin that
 * neither names gives SkillCategory.None and false.
 */
using Game.Match.Characters;

namespace Game.Match.Health;

/// <summary>
/// The two answers need not agree, so a new origin has to be considered in both: DamageTrap is
/// Consumable and a trap, DamageMinion is Special but no trap, and RatMinionKill is a trap with
/// category None.
/// </summary>
public static class ChangeHealthOriginExtensions
{
    /// <summary>The kind of skill behind a change of health.</summary>
    public static SkillCategory ToSkillCategory(this ChangeHealthOrigin origin) => origin switch
    {
        ChangeHealthOrigin.DamageEggLandmine or ChangeHealthOrigin.DamageSpecial => SkillCategory.Special,
        ChangeHealthOrigin.DamagePoisonSnakePassive or ChangeHealthOrigin.DamagePoisonSnakeActive => SkillCategory.Special,
        ChangeHealthOrigin.DamageQuillTrap or ChangeHealthOrigin.DamageMinion => SkillCategory.Special,
        ChangeHealthOrigin.DamageBow => SkillCategory.Bow,
        ChangeHealthOrigin.DamageBomb => SkillCategory.Bomb,
        ChangeHealthOrigin.DamageShotgun => SkillCategory.Gun,
        ChangeHealthOrigin.DamageTrap => SkillCategory.Consumable,
        ChangeHealthOrigin.DamageSpear => SkillCategory.Spear,
        ChangeHealthOrigin.DamagePassive or ChangeHealthOrigin.DamagePoisonFrogPassive => SkillCategory.Passive,
        ChangeHealthOrigin.DamageElectricGauntlets => SkillCategory.ItemElectricGauntlets,
        _ => SkillCategory.None,
    };

    /// <summary>Something that lay in wait did it, without its owner.</summary>
    public static bool IsTrap(this ChangeHealthOrigin origin) =>
        origin is ChangeHealthOrigin.DamageEggLandmine or ChangeHealthOrigin.DamageTrap or ChangeHealthOrigin.DamageQuillTrap or ChangeHealthOrigin.RatMinionKill;
}
