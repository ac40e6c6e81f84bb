/*
 * Deals the step's Damage to the colliders in the sequencer's Targets that pass the checks. A step
 * such as SphereDetector must run earlier in the same sequence, because SkillSequencer.Execute
 * empties the list.
 */
using Game.Match.Animals;
using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Skills;

namespace Game.Match.Specials;

/// <summary>Damages the targets found by an earlier step, except the player.</summary>
public sealed partial class DamageEnemyTargets : SkillAction
{
    public override bool Execute(SkillSequencer context, NetworkData parameters, int deltaTick)
    {
        var player = context.PlayerController;
        var damage = parameters.Get<int>(NetworkDataType.Damage);
        var origin = (ChangeHealthOrigin)parameters.Get<byte>(NetworkDataType.ChangeHealthOrigin);
        foreach (var target in context.Targets)
        {
            // A target may have been destroyed since it was found, so Exists comes before the
            // component lookups.
            if (target.Exists() && target.GetComponent<PlayerController>() != player && target.GetComponent<HealthController>() is { } health)
                health.TakeDamage(damage, player.SceneObject, origin, bypassInvincibility: false, isCritical: false);
        }

        return true;
    }
}
