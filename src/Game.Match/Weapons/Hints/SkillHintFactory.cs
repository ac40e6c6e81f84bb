using Game.Match.Abilities;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Weapons;

/// <summary>Finds the hint of a skill: its ability graph's, else that of its weapon's style or of the special.</summary>
public static class SkillHintFactory
{
    /// <summary>None for what strikes nowhere in particular.</summary>
    public static SkillHint? CreateHint(SkillProfile profile, SkillHintProperties properties)
    {
        if (profile.HasAbilityGraph && GameCore.Config.Find<AbilitySystemConfig>()!.GetAbilityWithId(profile.AbilityGraphId) is { Hint: { } hint })
            return hint;

        return properties.SkillUsageStyle is SkillCategory.None or SkillCategory.Special or SkillCategory.Consumable
            ? Classes.With<AimsSpecialAttribute>().Find(profile.SubCategory)?.Create()
            : Classes.With<AimsAttribute>().Find(properties.SkillUsageStyle)?.Create();
    }
}
