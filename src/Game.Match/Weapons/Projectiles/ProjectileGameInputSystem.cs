using System.Numerics;
using Game.Match.Animals;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Status;

namespace Game.Match.Weapons;

/// <summary>Fires a weapon that sends projectiles; the server makes them.</summary>
public abstract partial class ProjectileGameInputSystem : ShootGameInputSystem
{
    [Dependency] private partial GameCore Core { get; }

    private const float ShortestDirection = 1e-5f;

    public override void ExecuteLogic()
    {
        if (IsServer && Skill is { } skill)
            Fire(skill);

        base.ExecuteLogic();
    }

    protected abstract void Fire(SkillProfile skill);

    protected static Vector2 Normalize(Vector2 direction) =>
        direction.Length() > ShortestDirection ? Vector2.Normalize(direction) : Vector2.Zero;

    /// <summary>What all projectiles of one shot share: one critical roll and the shooter's statuses.</summary>
    protected ProjectileProperties Describe(SkillProfile skill, Vector2 direction, int spawnTick, float maxDistance)
    {
        var data = skill.SkillData;
        var damage = data.Get<short>(NetworkDataType.Damage);
        var isCritical = false;
        if (PlayerObject.GetComponent<DamageController>() is { } damages)
            damage = damages.ApplyCriticalModifier(damage, out isCritical);

        var statuses = PlayerObject.GetComponent<StatusShootProvider>();
        var origin = PlayerObject.Transform.Position;
        return new ProjectileProperties(
            PlayerNetId,
            ProjectileId,
            spawnTick,
            damage,
            data.Get<float>(NetworkDataType.Radius),
            GetShootSpeed(skill),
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

    protected void Spawn(ProjectileProperties properties)
    {
        var projectile = Core.SceneObjectFactory.Instantiate<ProjectileController>(PlayerObject.Transform.Position, Quaternion.Identity);
        projectile.SetupProjectile(properties);
        ServerSpawnController.SpawnObject(projectile.SceneObject);
    }
}
