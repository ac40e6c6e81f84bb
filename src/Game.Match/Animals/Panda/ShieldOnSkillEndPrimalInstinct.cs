/*
 * Answers the end of a skill with a shield, granted by the server to a living player whose shield
 * is below its maximum.
 */
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Instincts;
using Game.Match.Skills;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Primal instinct that gives its player a shield at the end of their special.</summary>
public sealed partial class ShieldOnSkillEndPrimalInstinct : PrimalInstinct, IActiveSkillProgress
{
    [Field] private int _shieldAmount = 400;

    public void SkillStarted(SceneObject user, SkillProfile skillProfile, SpecialGameInput? activeInput)
    {
    }

    /// <summary>
    /// GrassRecoveryController reports the end only after healing a hurt panda, so a meal that
    /// finishes at full health brings no shield.
    /// </summary>
    public void SkillEnd(SceneObject user, SkillProfile? skillProfile, string reason)
    {
        if (!IsEnabled || !IsServer || GetComponent<HealthController>() is not { } health || health.IsDead() || health.CurrentShield >= health.MaxShield)
            return;

        health.SetShield(_shieldAmount, ChangeHealthOrigin.ShieldPrimal, infinite: false, skipSound: false, overrideAmount: false);
        RpcPlayEffect();
    }
}
