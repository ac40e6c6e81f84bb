using Game.Match.Arena;
using Game.Match.Inventory;

namespace Game.Match.Skills;

public static class SkillExtensions
{
    /// <summary>Whether the skill moves its user.</summary>
    public static bool HasMovement(this SkillSubCategory subCategory) => subCategory is
        SkillSubCategory.Dash or SkillSubCategory.JumpAttack or SkillSubCategory.ChargedDash or SkillSubCategory.DashLifeSteal
        or SkillSubCategory.RoarGunSpecial or SkillSubCategory.DoubleDash or SkillSubCategory.EggLandmineSpecial
        or SkillSubCategory.ChargedDashThrust or SkillSubCategory.RatCommand or SkillSubCategory.AutoAttack
        or SkillSubCategory.MiniDash or SkillSubCategory.JumpObstacles or SkillSubCategory.ChargedBite
        or SkillSubCategory.LowFlight or SkillSubCategory.MusicAura or SkillSubCategory.KickingGallop;

    /// <summary>Whether the skill can only be used in a bush, which its user eats.</summary>
    public static bool NeedsBush(this SkillProfile skill) => skill.SubCategory == SkillSubCategory.GrassRecoverySpecial;

    /// <summary>Whether the skill does nothing for a user whom a trap holds.</summary>
    public static bool NeedsFreeFeet(this SkillProfile skill) => skill.SubCategory is
        SkillSubCategory.Dash or SkillSubCategory.MiniDash or SkillSubCategory.DoubleDash or SkillSubCategory.SlideSpecial or SkillSubCategory.ChargedHorn or SkillSubCategory.HideAndPounce
        || (skill.SubCategory == SkillSubCategory.AbilitySystemSpecial && skill.SkillData.Has<float>(NetworkDataType.Dash));

    /// <summary>Whether the user cannot use the skill in water. A user who walks on water can.</summary>
    public static bool RestsInWater(this SkillProfile skill, SceneObject user) => !skill.WorksWhileSwimming() && !user.GetComponent<IWalkOnWater>().Exists();

    public static bool WorksWhileSwimming(this SkillProfile skill) => skill.LockOriginImmunities.Contains(LockOrigin.Water);
}
