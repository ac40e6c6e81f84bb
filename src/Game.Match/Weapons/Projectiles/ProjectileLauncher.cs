using System.Numerics;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Status;
using Game.Platform.Geometry;
using Game.Platform.Objects;

namespace Game.Match.Weapons;

/// <summary>Creates the projectiles of one shot, on the server.</summary>
/// <param name="player">The shooter.</param>
/// <param name="playerNetId">The shooter's network id.</param>
/// <param name="attackId">The id of the attack.</param>
/// <param name="skill">The skill that is fired.</param>
/// <param name="data">The weapon's values for this shot.</param>
public readonly partial struct ProjectileLauncher(SceneObject player, uint playerNetId, int attackId, SkillProfile skill, NetworkData data)
{
    private const float RangeJitter = 0.4f;
    private const float TurnJitter = 0.05f;

    [Dependency] private static partial GameCore Core { get; }

    /// <summary>Sends a fan of projectiles, as many as fit side by side at the end of the range.</summary>
    /// <param name="aim">The middle of the fan as a unit vector.</param>
    public void SendFan(Vector2 aim)
    {
        var random = GameCore.GameRandom;
        var range = data.Get<float>(NetworkDataType.Range);
        var angle = float.DegreesToRadians(data.Get<short>(NetworkDataType.Angle));
        var count = (int)MathF.Round(range * angle / (2 * data.Get<float>(NetworkDataType.Radius)));
        var direction = Turn(aim, angle / 2);
        var shared = Describe(direction, GameCore.Tick, range);
        for (var i = 0; i < count; i++)
        {
            Send(shared with
            {
                Dir = direction,
                SpawnTick = GameCore.Tick + random.Range(1, 3),
                MaxDistance = range + (random.NextFloat() - 0.5f) * RangeJitter,
            });
            direction = Turn(direction, (random.NextFloat() - 0.5f) * TurnJitter - angle / count);
        }
    }

    /// <summary>Describes the common properties of a shot's projectiles, such as the critical hit and the shooter's statuses.</summary>
    public ProjectileProperties Describe(Vector2 direction, int spawnTick, float maxDistance)
    {
        var damage = data.Get<short>(NetworkDataType.Damage);
        var isCritical = false;
        if (player.GetComponent<DamageController>() is { } damages)
            damage = damages.ApplyCriticalModifier(damage, out isCritical);

        var statuses = player.GetComponent<StatusShootProvider>();
        var origin = player.Transform.Position;
        return new ProjectileProperties(
            playerNetId,
            attackId,
            spawnTick,
            damage,
            data.Get<float>(NetworkDataType.Radius),
            FindSpeed(),
            maxDistance,
            data.Get<byte>(NetworkDataType.Knockback),
            direction,
            new Vector2(origin.X, origin.Z),
            skill.Category,
            skill.SubCategory,
            isCritical,
            statuses.Exists() ? statuses.GetStatusShootArray() : [],
            statuses.Exists() ? statuses.GetStatusEffectsOnWeapon() : [],
            skill.Rarity,
            AbilityGraphId: -1);
    }

    public void Send(ProjectileProperties properties)
    {
        var projectile = Core.SceneObjectFactory.Instantiate<ProjectileController>(player.Transform.Position, Quaternion.Identity);
        projectile.SetupProjectile(properties);
        ServerSpawnController.SpawnObject(projectile.SceneObject);
    }

    private float FindSpeed()
    {
        var speed = data.Get<float>(NetworkDataType.Speed);
        foreach (var modifier in player.Each<IShootSpeedModifier>())
            speed *= modifier.ShootSpeedModifier;

        return speed;
    }

    private static Vector2 Turn(Vector2 direction, float angle) => Vector2.Transform(direction, Matrix3x2.CreateRotation(angle));
}
