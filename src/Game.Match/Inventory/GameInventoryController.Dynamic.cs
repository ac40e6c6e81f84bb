/*
 * Decides which skills have a cooldown that starts on their own signal, and whether such a skill
 * still works on its owner. IsDynamicCooldownSkill judges by the skill's data or its subcategory,
 * and IsDynamicSkillInUse asks it first. The answer then comes from the ability system for skills
 * with a graph, or else from a component on the owner. Nothing is stored here, so each call reads
 * the present state.
 */
using Game.Match.Animals;
using Game.Match.Skills;
using Game.Match.Specials;

namespace Game.Match.Inventory;

public partial class GameInventoryController
{
    /// <summary>The skill itself says when its cooldown begins.</summary>
    public static bool IsDynamicCooldownSkill(SkillProfile skillProfile) =>
        skillProfile.SkillData.Get<bool>(NetworkDataType.IsDynamic)
        || skillProfile.SubCategory is SkillSubCategory.Invisibility or SkillSubCategory.Immunity or SkillSubCategory.WideRange or SkillSubCategory.SlideSpecial
            or SkillSubCategory.QuickImmunity or SkillSubCategory.LowFlight or SkillSubCategory.AirPull or SkillSubCategory.Howl
            or SkillSubCategory.Mesmerize or SkillSubCategory.ChargedHorn;

    /// <summary>The skill's effect on its owner still lasts.</summary>
    public bool IsDynamicSkillInUse(SkillProfile skillProfile)
    {
        // Other skills are never in use in this sense, even while a component of theirs is active.
        if (!IsDynamicCooldownSkill(skillProfile))
            return false;

        // A graph outweighs the subcategory: the components below are not asked, and without an
        // ability system the answer is false.
        if (skillProfile.HasAbilityGraph)
            return _abilitySystem.Exists() && _abilitySystem.IsActive(skillProfile.AbilityGraphId);

        // For Immunity the mere presence of the component counts, while the others must also
        // report that they are active. A skill that is dynamic only through its data, with no
        // graph and no subcategory listed here, gives false.
        return skillProfile.SubCategory switch
        {
            SkillSubCategory.Immunity => GetComponent<ImmunityController>().Exists(),
            SkillSubCategory.Invisibility => GetComponent<InvisibilityController>() is { IsInvisible: true },
            SkillSubCategory.WideRange => GetComponent<WideRangeController>() is { IsSpecialActive: true },
            SkillSubCategory.SlideSpecial => GetComponent<SlideNetworkController>() is { IsSliding: true },
            SkillSubCategory.QuickImmunity => GetComponent<QuickImmunityController>() is { IsSpecialActive: true },
            SkillSubCategory.AirPull => GetComponent<WaterGunController>() is { AirGunStarted: true },
            SkillSubCategory.LowFlight or SkillSubCategory.Howl or SkillSubCategory.Mesmerize or SkillSubCategory.ChargedHorn =>
                GetComponent<IDynamicSkill>() is { } special && special.InUse(),
            _ => false,
        };
    }
}
