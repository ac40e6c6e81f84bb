using Protos;

namespace Game.Match.Skills;

public static class ProfileCharacterUpgradeExtensions
{
    /// <summary>The weapon's kind: its id up to the first underscore.</summary>
    public static string Name(this ProfileWeaponUpgrade upgrade) => upgrade.WeaponId.Split('_', 2)[0];

    public static SkillCategory GetWeaponCategory(this ProfileWeaponUpgrade upgrade) => upgrade.Name() switch
    {
        "bow" => SkillCategory.Bow,
        "bomb" => SkillCategory.Bomb,
        "shotgun" => SkillCategory.Gun,
        "spear" => SkillCategory.Spear,
        "boomerang" => SkillCategory.Boomerang,
        _ => SkillCategory.None,
    };
}
