using Game.Match.Animals;
using Game.Match.Health;
using Game.Match.Items;
using Game.Match.Network;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Status;

namespace Game.Match.Weapons;

/// <summary>Hits all enemies around its player at once.</summary>
[Reusable]
public sealed partial class RoundMeleeAttackController : GameNetworkBehaviour
{
    private HitController _hitController = null!;

    /// <param name="startTick">The tick of the attack, as claimed by the player's client.</param>
    /// <param name="hitId">The id of the attack.</param>
    /// <param name="damage">The damage for each victim.</param>
    /// <param name="range">The radius in world units.</param>
    /// <param name="knockback">The strength of the knock-back.</param>
    /// <param name="skillCategory">The category of the weapon.</param>
    /// <param name="isCritical">Whether a critical hit has raised the damage.</param>
    /// <param name="statusShootArray">The statuses that the attack gives its victims.</param>
    public void SetupAttack(
        int startTick, int hitId, int damage, float range, int knockback, SkillCategory skillCategory, bool isCritical, StatusShootData[] statusShootArray)
    {
        knockback += GetComponent<ISkillTrailKnockback>()?.KnockbackStrength ?? 0;
        _hitController.SetCollisionMask(GameplayHelper.ObstacleHitMask | GameplayHelper.PlayerDamageMask);
        var lerp = GetComponent<PlayerLatencyController>() is { } latency ? latency.LerpTicks : 0;

        // The claimed tick is limited to the recent past.
        var tick = Math.Clamp(startTick, Tick - GameCoreConstants.MaxLagCompensationTicks, Tick) - lerp;
        var hits = _hitController.CheckHitColliders(range, NetId, tick, rayCastLayer: 0, reduceHitRadiusOnObstacle: false, additionalLayerMask: GameplayHelper.DodgeMask);
        foreach (var hit in _hitController.HittingInfo.AsSpan(0, hits))
        {
            if (HitDelivery.Dodges(hit))
                continue;

            var data = new HitData(
                NetId, hitId, damage, knockback, hit.HitDir, hit.HitPoint, 0, SkillCategory.Spear, SkillSubCategory.RoundMelee, isCritical, statusShootArray);
            HitDelivery.Deliver(hit, data, SceneObject, skillCategory);
        }
    }

    protected override void AwakeCallback() => _hitController = GetComponent<HitController>()!;
}
