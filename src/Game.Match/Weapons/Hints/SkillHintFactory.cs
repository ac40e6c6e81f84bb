using Game.Match.Abilities;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Weapons;

/// <summary>Finds the hint of a skill: that of its ability graph, or else that of the weapon's style or of the special.</summary>
public static class SkillHintFactory
{
    /// <summary>Creates the hint; null for skills that are not aimed at a place.</summary>
    /// <param name="profile">The skill.</param>
    /// <param name="style">The style whose hint is used.</param>
    public static SkillHint? CreateHint(SkillProfile profile, SkillCategory style)
    {
        if (profile.HasAbilityGraph && GameCore.Config.Find<AbilitySystemConfig>()!.GetAbilityWithId(profile.AbilityGraphId) is { Hint: { } hint })
            return hint;

        return style is SkillCategory.None or SkillCategory.Special or SkillCategory.Consumable
            ? Classes.With<AimsSpecialAttribute>().Find(profile.SubCategory)?.Create()
            : Classes.With<AimsAttribute>().Find(style)?.Create();
    }
}
