/*
 * Fires a timed bomb that is placed directly at its landing point. Fire derives that point from
 * the stick, the range and the obstacles ahead, then packs the shot into TimeBombProperties, which
 * the bomb, the fire area and a possible scatter share. For throwers with an IClusterBomb
 * component, ScatterAfter adds a handler that releases further bombs on explosion.
 */
using System.Numerics;
using Game.Match.Flow;
using Game.Match.Input;
using Game.Match.Items;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Platform.Geometry;

namespace Game.Match.Weapons;

/// <summary>Throws a bomb up to the next obstacle. The push of the stick gives the distance.</summary>
[Fires(SkillCategory.Bomb)]
public sealed partial class BombInflictDamageGameInputSystem : ProjectileGameInputSystem
{
    [Dependency] private partial GameCore Core { get; }

    /// <summary>
    /// Equals 20 ticks per second, so a duration of 1500 milliseconds becomes 30 ticks. The cast in
    /// Fire drops any fraction of a tick.
    /// </summary>
    private const float TicksPerMillisecond = 0.02f;
    private const float DistanceToWall = 0.1f;

    protected override void Fire(SkillProfile skill)
    {
        var data = skill.SkillData;
        var origin = PlayerObject.Transform.Position;
        var direction = Normalize(ShootDir);
        var ahead = new Vector3(direction.X, 0, direction.Y);
        // The push counts up to 1 and scales the range together with its modifier. Half a push
        // with a range of 8 and a modifier of 1 gives 4.5.
        var distance = MathF.Min(ShootDir.Length(), 1) * (data.Get<float>(NetworkDataType.Range) + Inventory.RangeWeaponModifier);
        distance = GameplayHelper.MeasureWay(GameplayHelper.ObstacleMask, origin, ahead, distance, DistanceToWall);
        BendShot(skill, ref distance);
        // BendShot receives the distance by reference, and ShootDir is read again after it, so the
        // target is computed from the values that hold after the call.
        ahead = Normalize(ShootDir).ToVector3();
        var target = origin + ahead * distance;
        var shot = Describe(skill, direction, Tick, distance);
        var properties = new TimeBombProperties(
            shot.PlayerNetId,
            Tick,
            Tick + (int)(data.Get<short>(NetworkDataType.Duration) * TicksPerMillisecond),
            shot.ProjectileRadius,
            shot.Damage,
            shot.Origin,
            new Vector2(target.X, target.Z),
            (byte)skill.Rarity,
            shot.AttackId,
            IsCluster: false,
            shot.IsCritical,
            shot.StatusShootArray,
            shot.VisualEffectWeapons);
        var bomb = Core.SceneObjectFactory.Instantiate<TimeBombInflictDamageController>(target, Quaternion.Identity);
        // The bomb gets its properties before it is spawned on the network, so it does not enter
        // the game without them.
        bomb.SetupTimeBombDamage(properties, (int)shot.Knockback);
        ServerSpawnController.SpawnObject(bomb.SceneObject);
        BombFireAreaController.TrySpawn(PlayerObject, target, shot.Damage, shot.ProjectileRadius, properties.ExplosionTick, isCluster: false);
        if (PlayerObject.GetComponent<IClusterBomb>().Exists())
            ScatterAfter(bomb, PlayerObject, properties, Normalize(ShootDir), shot.Knockback);
    }

    /// <summary>A method of its own, because its lambda allocates, and most bombs scatter no others.</summary>
    private static void ScatterAfter(TimeBombInflictDamageController bomb, SceneObject thrower, TimeBombProperties properties, Vector2 aim, float knockback) =>
        bomb.OnExplodeCallback += () => ClusterBombs.Scatter(thrower, properties, aim, knockback, nearest: 1, farthest: 1.25f);
}
