/*
 * Turns a shot into a rolling bomb on the server: it bends the direction, describes the shot, and
 * copies the result into the properties of a new BombProjectileController, which does the rest by
 * itself.
 */
using System.Numerics;
using Game.Match.Flow;
using Game.Match.Input;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Weapons;

/// <summary>Rolls a bomb over the ground.</summary>
[Fires(SkillCategory.BombRoll)]
public sealed partial class BombRollDamageGameInputSystem : ProjectileGameInputSystem
{
    [Dependency] private partial GameCore Core { get; }

    protected override void Fire(SkillProfile skill)
    {
        BendShot(skill);
        var shot = Describe(skill, Normalize(ShootDir), Tick, skill.SkillData.Get<float>(NetworkDataType.Range));
        var bomb = Core.SceneObjectFactory.Instantiate<BombProjectileController>(PlayerObject.Transform.Position, Quaternion.Identity);
        // Two radii are passed on: the Angle value of the skill is the radius of the rolling body,
        // while the ProjectileRadius of the shot becomes the radius of the explosion.
        bomb.SetupBombProjectile(new BombProjectileProperties(
            shot.PlayerNetId,
            shot.AttackId,
            Tick,
            shot.Damage,
            skill.SkillData.Get<float>(NetworkDataType.Angle),
            shot.Speed,
            shot.MaxDistance,
            shot.Knockback,
            shot.ProjectileRadius,
            shot.Dir,
            shot.Origin,
            skill.Rarity,
            Inventory.GetWeaponBehaviourByCategory(skill.Category) is BombRollSkillBehaviour { EarlyRenderer: true },
            shot.IsCritical,
            shot.StatusShootArray,
            shot.VisualEffectWeapons));
        // Spawned last, because the bomb derives its speed and lifetime from the properties when
        // it starts.
        ServerSpawnController.SpawnObject(bomb.SceneObject);
    }
}
