/*
 * Classifies skill categories through two independent switches, one that tells weapons from other
 * skills and one that picks the origin of their damage. A new category has to be considered in
 * both, as neither fails on an unknown value: the second falls back to Unknown.
 */
using Game.Match.Health;

namespace Game.Match.Skills;

public static class SkillsExtension
{
    /// <summary>
    /// The named categories count wherever their values lie. Others count only strictly between the
    /// two markers, so the markers themselves are not weapons.
    /// </summary>
    public static bool IsWeaponSkill(this SkillCategory category) => category switch
    {
        SkillCategory.Bow or SkillCategory.Bomb or SkillCategory.Gun or SkillCategory.Melee or SkillCategory.MachineGun
            or SkillCategory.Spear or SkillCategory.Boomerang or SkillCategory.BombRoll or SkillCategory.FocusThrow
            or SkillCategory.ArrowRain or SkillCategory.Spartan => true,
        _ => category is > SkillCategory.WeaponMinValue and < SkillCategory.WeaponMaxValue,
    };

    /// <summary>The origin of damage by skills of a category.</summary>
    public static ChangeHealthOrigin ToChangeHealthOrigin(this SkillCategory category) => category switch
    {
        SkillCategory.Special => ChangeHealthOrigin.DamageSpecial,
        SkillCategory.Bow => ChangeHealthOrigin.DamageBow,
        SkillCategory.Bomb => ChangeHealthOrigin.DamageBomb,
        SkillCategory.Gun => ChangeHealthOrigin.DamageShotgun,
        SkillCategory.Melee or SkillCategory.Spear or SkillCategory.Spartan => ChangeHealthOrigin.DamageSpear,
        SkillCategory.Boomerang => ChangeHealthOrigin.DamageProjectile,
        SkillCategory.Passive => ChangeHealthOrigin.DamagePassive,
        SkillCategory.ItemElectricGauntlets => ChangeHealthOrigin.DamageElectricGauntlets,
        _ => ChangeHealthOrigin.Unknown,
    };
}
