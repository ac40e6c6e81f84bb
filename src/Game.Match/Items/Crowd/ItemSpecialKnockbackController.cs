/*
 * Answers the wearer's special with one push on every player collider that the hit check reports
 * within the radius, then has the effect shown. The cooldown starts with the use itself, so a
 * special that reaches nobody spends it too. Distance is measured afresh for each target and sets
 * the strength in three steps.
 */
using System.Numerics;
using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Movement;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Platform.Geometry;
using Game.Platform.Objects;

namespace Game.Match.Items;

/// <summary>Pushes enemies away when its wearer uses the special; the nearer they are, the harder.</summary>
[ItemAttr(Strength, Radius, Cooldown)]
public sealed partial class ItemSpecialKnockbackController : BaseItemController, ISpecialServer
{
    private const string Strength = "special_knockback_strength";
    private const string Radius = "special_knockback_radius";
    private const string Cooldown = "special_knockback_cooldown";

    private int _cooldownEnd;

    public void OnSpecialUsed(SpecialGameInput specialGameInput, SkillProfile skill)
    {
        // The end tick itself is still blocked: a use at tick 50 with a cooldown of 100 ticks
        // allows the next at 151.
        if (Tick <= _cooldownEnd)
            return;

        _cooldownEnd = Tick + GetTicks(Cooldown);
        var radius = Get(Radius);
        var hits = SceneObject.GetOrAddComponent<HitController>();
        hits.SetCollisionMask(GameplayHelper.PlayerDamageMask);
        var count = hits.CheckHitColliders(radius, NetId, Tick - Lerp, GameplayHelper.ObstacleMask, reduceHitRadiusOnObstacle: false);
        foreach (var hit in hits.HittingInfo.AsSpan(0, count))
        {
            if (hit.HitCollider.GetComponent<MovementController>() is not { } target)
                continue;

            var way = target.Transform.Position - Transform.Position;
            var distance = way.Length();
            // With a radius of 8, a target closer than 4 gets the full strength, one closer than 6
            // gets 0.66 of it, and the others 0.33.
            var share = distance < radius * 0.5f ? 1 : distance < radius * 0.75f ? 0.66f : 0.33f;
            target.AddSyncForce(way.ToDirection() * Get(Strength) * share, Tick, MovementForceType.KnockBack);
        }

        // For this effect, the duration carries the radius.
        RpcStartEffect(EffectType.SpecialKnockback, radius);
    }
}
