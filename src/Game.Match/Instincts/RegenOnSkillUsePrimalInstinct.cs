/*
 * Starts the inherited once-a-second healing on the server when a skill starts, and ignores starts
 * while heals remain, so a running regeneration is not extended.
 */
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Skills;
using Game.Match.Specials;

namespace Game.Match.Instincts;

/// <summary>Heals its owner from the start of the special.</summary>
public sealed partial class RegenOnSkillUsePrimalInstinct : RegenPrimalInstinct, IActiveSkillProgress
{
    protected override ChangeHealthOrigin Origin => ChangeHealthOrigin.HealGrassRecovery;

    public void SkillStarted(SceneObject user, SkillProfile skillProfile, SpecialGameInput? activeInput)
    {
        if (IsEnabled && IsServer && !IsActive)
            StartRegen();
    }

    /// <summary>
    /// Empty, so the remaining heals outlast the skill.
    /// </summary>
    public void SkillEnd(SceneObject user, SkillProfile? skillProfile, string reason)
    {
    }
}
