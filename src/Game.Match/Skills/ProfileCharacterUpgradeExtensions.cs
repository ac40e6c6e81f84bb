/*
 * Finds the skill category of a weapon upgrade from its weapon id. Both overloads pass the id to
 * GetCategory, which matches the name from GetName exactly, case included; any other name gives
 * None.
 */
using Game.Account.Characters;
using Protos;

namespace Game.Match.Skills;

public static class ProfileCharacterUpgradeExtensions
{
    public static SkillCategory GetWeaponCategory(this ProfileWeaponUpgrade upgrade) => GetCategory(upgrade.WeaponId);

    public static SkillCategory GetWeaponCategory(this WeaponUpgrade upgrade) => GetCategory(upgrade.WeaponId);

    private static SkillCategory GetCategory(string weaponId) => WeaponUpgradeExtensions.GetName(weaponId) switch
    {
        "bow" => SkillCategory.Bow,
        "bomb" => SkillCategory.Bomb,
        "shotgun" => SkillCategory.Gun,
        "spear" => SkillCategory.Spear,
        "boomerang" => SkillCategory.Boomerang,
        _ => SkillCategory.None,
    };
}
