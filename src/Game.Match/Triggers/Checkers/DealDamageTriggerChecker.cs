using Game.Match.Animals;
using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Rulesets;
using Game.Match.Skills;

namespace Game.Match.Triggers;

/// <summary>Triggers a skill when the player deals enough damage. The skill's ability graph receives the victim.</summary>
public sealed partial class DealDamageTriggerChecker : GenericTriggerChecker<DealDamageTriggerBehaviour, AttackerCauseDamageData>
{
    /// <summary>The name by which the ability graph finds the victim's health.</summary>
    [Field] private StringValue _triggerDataKey = null!;

    [Field] private short _damageThreshold;
    [Field] private bool _onlyOnPlayers;
    [Field] private bool _ignoreDamageOnMinions;
    [Field] private bool _ignoreDamageFromMinions;
    [Field] private List<ChangeHealthOrigin> _ignoredSources = [];

    /// <summary>The factor by which a victim's maximum health must have grown for the damage to count; 0 for all victims.</summary>
    [Field] private float _targetMaxHealthThreshold;

    public override bool ShouldTrigger(SkillProfile profile, PlayerController player, in AttackerCauseDamageData happened)
    {
        var hurt = happened.HealthControllerReceivingDamage;
        if (happened.FinalDamage < _damageThreshold
            || (_onlyOnPlayers && !hurt.IsPlayer)
            || (_ignoreDamageOnMinions && happened.ObjectReceivingDamage.GetComponent<PlayerController>() is { IsChild: true })
            || (_ignoreDamageFromMinions && happened.IsFromMinion)
            || _ignoredSources.Contains(happened.Origin)
            || (_targetMaxHealthThreshold > 0 && hurt.CurrentMaxHealthPercent <= _targetMaxHealthThreshold))
            return false;

        profile.SetTriggerData(_triggerDataKey.Value, hurt);
        return true;
    }
}
