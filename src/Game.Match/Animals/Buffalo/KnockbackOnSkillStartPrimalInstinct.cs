/*
 * Calls the inherited push when a skill starts, but only on the server and while the instinct is
 * enabled; the end of a skill changes nothing.
 */
using Game.Match.Input;
using Game.Match.Instincts;
using Game.Match.Skills;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Pushes enemies away when the player's special starts.</summary>
public sealed partial class KnockbackOnSkillStartPrimalInstinct : KnockbackPrimalInstinct, IActiveSkillProgress
{
    public void SkillStarted(SceneObject user, SkillProfile skillProfile, SpecialGameInput? activeInput)
    {
        if (IsEnabled && IsServer)
            Push();
    }

    public void SkillEnd(SceneObject user, SkillProfile? skillProfile, string reason)
    {
    }
}
