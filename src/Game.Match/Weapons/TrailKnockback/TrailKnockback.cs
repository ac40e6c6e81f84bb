using System.Numerics;
using Game.Match.Health;
using Game.Match.Items;
using Game.Match.Movement;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Weapons;

/// <summary>Pushes aside the players whom an attack passes, each of them once.</summary>
internal sealed class TrailKnockback
{
    private readonly List<uint> _pushed = new(5);

    /// <summary>The additional knock-back of all hits by the attack.</summary>
    public int Strength { get; private init; }

    public required TrailKnockbackData Data { get; init; }

    /// <summary>Creates the knock-back of an attack; null when the attacker has no item for it.</summary>
    /// <param name="attacker">The attacker; null after leaving the match.</param>
    /// <param name="category">The category of the weapon.</param>
    /// <param name="data">The name of the asset with the settings.</param>
    public static TrailKnockback? Of(SceneObject? attacker, SkillCategory category, string data) =>
        attacker.Exists() && attacker.GetComponent<ISkillTrailKnockback>() is { } item && item.IsActive(category)
            ? new TrailKnockback { Strength = item.KnockbackStrength, Data = GameCore.Config.Load<TrailKnockbackData>(data)! }
            : null;

    /// <summary>On the server, pushes the players beside a place.</summary>
    /// <param name="hits">The hit tests of the attack.</param>
    /// <param name="attackerId">The network id of the attacker, whose team is spared.</param>
    /// <param name="center">The place.</param>
    /// <param name="direction">The direction of the attack as a unit vector.</param>
    /// <param name="travelled">The share of its path that the attack has covered.</param>
    /// <param name="checkTick">The tick whose positions the attacker saw.</param>
    public void Push(HitController hits, uint attackerId, Vector3 center, Vector3 direction, float travelled, int checkTick)
    {
        if (travelled < Data.StartTravelledPercentage)
            return;

        var count = hits.CheckHitCollidersLeftRight(Data.Radius, Rotation.Yaw(Rotation.YawOf(direction)), attackerId, checkTick, GameplayHelper.ObstacleMask, center);
        foreach (var hit in hits.HittingInfo.AsSpan(0, count))
        {
            if (hit.HitCollider.GetComponent<MovementController>() is not { } target || _pushed.Contains(target.NetId))
                continue;

            _pushed.Add(target.NetId);
            var right = new Vector3(direction.Z, 0, -direction.X);
            var side = Vector3.Dot(target.Transform.Position - center, right) >= 0 ? right : -right;
            target.AddSyncForce(side * Strength, GameCore.Tick, MovementForceType.KnockBack);
        }
    }
}
