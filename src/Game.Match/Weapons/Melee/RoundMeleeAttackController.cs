using Game.Match.Animals;
using Game.Match.Health;
using Game.Match.Items;
using Game.Match.Network;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Status;

namespace Game.Match.Weapons;

/// <summary>Hits everybody around its player at once.</summary>
[Reusable]
public sealed partial class RoundMeleeAttackController : GameNetworkBehaviour
{
    private HitController _hitController = null!;

    /// <param name="startTick">The tick that the player meant.</param>
    /// <param name="hitId">Tells this attack apart from others.</param>
    /// <param name="damage">What each of them suffers.</param>
    /// <param name="range">How far it reaches.</param>
    /// <param name="knockback">How hard it pushes.</param>
    /// <param name="skillCategory">The kind of the weapon.</param>
    /// <param name="isCritical">A critical roll has raised the damage.</param>
    /// <param name="statusShootArray">The statuses that it brings.</param>
    public void SetupAttack(
        int startTick, int hitId, int damage, float range, int knockback, SkillCategory skillCategory, bool isCritical, StatusShootData[] statusShootArray)
    {
        knockback += GetComponent<ISkillTrailKnockback>()?.KnockbackStrength ?? 0;
        _hitController.SetCollisionMask(GameplayHelper.ObstacleHitMask | GameplayHelper.PlayerDamageMask);
        var lerp = GetComponent<PlayerLatencyController>() is { } latency ? latency.LerpTicks : 0;

        // A client says when it struck, but nobody strikes in the future or long ago.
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
