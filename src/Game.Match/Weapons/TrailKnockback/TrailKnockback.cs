using System.Numerics;
using Game.Match.Health;
using Game.Match.Items;
using Game.Match.Movement;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Weapons;

/// <summary>Pushes aside whom an attack passes, each of them once.</summary>
internal sealed class TrailKnockback
{
    private readonly List<uint> _pushed = new(5);

    /// <summary>What all hits of such an attack push more.</summary>
    public int Strength { get; private init; }

    public required TrailKnockbackData Data { get; init; }

    /// <summary>None when the attacker has nothing that does so.</summary>
    /// <param name="attacker">The attacker, unless he has left.</param>
    /// <param name="category">What he attacks with.</param>
    /// <param name="data">The name of the asset for such attacks.</param>
    public static TrailKnockback? Of(SceneObject? attacker, SkillCategory category, string data) =>
        attacker.Exists() && attacker.GetComponent<ISkillTrailKnockback>() is { } item && item.IsActive(category)
            ? new TrailKnockback { Strength = item.KnockbackStrength, Data = GameCore.Config.Load<TrailKnockbackData>(data)! }
            : null;

    /// <summary>On the server, pushes whoever stands beside a place.</summary>
    /// <param name="hits">Of the attack.</param>
    /// <param name="attackerId">Whose team is spared.</param>
    /// <param name="center">The place.</param>
    /// <param name="direction">Where the attack goes, of length 1.</param>
    /// <param name="travelled">The share of its way that lies behind it.</param>
    /// <param name="checkTick">What the attacker saw.</param>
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
