using System.Numerics;
using Engine.Network;
using Game.Match.Flow;
using Game.Match.Input;
using Game.Match.Items;
using Game.Match.Simulation;
using Game.Platform.Geometry;

namespace Game.Match.Weapons;

/// <summary>Scatters smaller bombs where a bomb has exploded, if the thrower has an item for it.</summary>
public static partial class ClusterBombs
{
    [Dependency] private static partial GameCore Core { get; }

    /// <summary>Greatest random deviation of their directions in degrees.</summary>
    private const int SpreadDegrees = 15;

    private const int DegreesApart = 120;
    private const float DistanceToWall = 0.1f;

    /// <param name="thrower">The player who threw the first bomb.</param>
    /// <param name="bomb">The first bomb. The time of the smaller ones starts with its explosion.</param>
    /// <param name="direction">The direction of the throw.</param>
    /// <param name="knockBack">The knock-back of the first bomb.</param>
    /// <param name="nearest">The shortest distance of the smaller bombs, in radii of the first one.</param>
    /// <param name="farthest">The longest distance, in radii of the first one.</param>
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

        int Jitter() => (int)random.Range((float)-SpreadDegrees, SpreadDegrees);
    }

    private static Vector3 Reach(Vector3 from, Vector3 way, float distance) =>
        from + way * GameplayHelper.MeasureWay(GameplayHelper.ObstacleMask, from, way, distance, DistanceToWall);
}
