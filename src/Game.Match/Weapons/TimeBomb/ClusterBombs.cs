using System.Numerics;
using Engine.Network;
using Engine.Physics;
using Game.Match.Flow;
using Game.Match.Input;
using Game.Match.Items;
using Game.Match.Simulation;
using Game.Platform.Geometry;

namespace Game.Match.Weapons;

/// <summary>Scatters smaller bombs where a bomb has gone off, if the thrower has what that takes.</summary>
public static partial class ClusterBombs
{
    [Dependency] private static partial GameCore Core { get; }
    [Dependency] private static partial PhysicsWorld Physics { get; }

    /// <summary>Degrees by which they may fly to either side of where they should.</summary>
    private const int Spread = 15;

    private const int DegreesApart = 120;
    private const float DistanceToWall = 0.1f;

    /// <param name="thrower">Whose bomb it was.</param>
    /// <param name="bomb">The bomb; the smaller ones count from its end.</param>
    /// <param name="direction">Where it was thrown.</param>
    /// <param name="knockBack">Its push.</param>
    /// <param name="nearest">How far they fly at least, in radii of the bomb.</param>
    /// <param name="farthest">How far at most.</param>
    public static void Scatter(SceneObject thrower, TimeBombProperties bomb, Vector2 direction, float knockBack, float nearest, float farthest)
    {
        if (!thrower.Exists() || thrower.GetComponent<IClusterBomb>() is not { } item)
            return;

        var random = GameCore.GameRandom;
        var turn = Rotation.YawOf(direction.ToVector3()) + Jitter();
        var radius = bomb.Radius * item.RadiusPercentage;
        var damage = (short)MathF.Ceiling(item.DamagePercentage * bomb.Damage);
        var explosionTick = (int)MathF.Ceiling(item.TimeToExplodePercentage * (bomb.ExplosionTick - bomb.SpawnTick) + bomb.ExplosionTick);
        for (var i = 0; i < item.QuantityOfBombs; i++)
        {
            var way = Vector3.Transform(Vector3.UnitZ, Rotation.Yaw(turn + Jitter() + i * DegreesApart));
            var target = Reach(bomb.Target.ToVector3(), way, random.Range(nearest, farthest) * bomb.Radius);
            var small = Core.SceneObjectFactory.Instantiate<TimeBombInflictDamageController>(target, Quaternion.Identity);
            var properties = bomb with
            {
                SpawnTick = bomb.ExplosionTick,
                ExplosionTick = explosionTick,
                Radius = radius,
                Damage = damage,
                Origin = bomb.Target,
                Target = target.ToVector2(),
                AttackId = GameInputSystem.GetNextInputId(),
                IsCluster = true,
            };
            small.SetupTimeBombDamage(properties, (int)MathF.Ceiling(item.KnockbackPercentage * knockBack));
            ServerSpawnController.SpawnObject(small.SceneObject);
            BombFireAreaController.TrySpawn(thrower, target, damage, radius, explosionTick, isCluster: true);
        }

        int Jitter() => (int)random.Range((float)-Spread, Spread);
    }

    private static Vector3 Reach(Vector3 from, Vector3 way, float distance) =>
        from + way * (Physics.Raycast(from, way, out var hit, distance, GameplayHelper.ObstacleMask) ? MathF.Max(hit.Distance - DistanceToWall, 0) : distance);
}
