using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Instincts;
using Game.Match.Skills;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Boosts the player after a special during which they dodged an attack.</summary>
public sealed partial class SpeedDamageBoostOnDodgePrimalInstinct : DamageBoostPrimalInstinct, IActiveSkillProgress, IDodge
{
    private bool _isUsingSkill;
    private bool _hasDodged;

    public void SkillStarted(SceneObject user, SkillProfile skillProfile, SpecialGameInput? activeInput) => _isUsingSkill = true;

    public void SkillEnd(SceneObject user, SkillProfile? skillProfile, string reason)
    {
        if (IsEnabled && IsServer && _hasDodged)
            StartBoost();

        (_isUsingSkill, _hasDodged) = (false, false);
    }

    /// <summary>Shows the effect at once, before the boost starts.</summary>
    public void OnDodge()
    {
        if (!IsEnabled || !IsServer || !_isUsingSkill || _hasDodged)
            return;

        _hasDodged = true;
        RpcStartEffect();
    }
}
