/*
 * Turns the stick's direction and push, together with the skill's values, into an
 * ArrowRainController that stands where the arrows will land, while the thrower's place travels
 * along as the origin.
 */
using System.Numerics;
using Game.Match.Flow;
using Game.Match.Input;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Weapons;

/// <summary>Starts a rain of arrows. The push of the stick gives the distance.</summary>
[Fires(SkillCategory.ArrowRain)]
public sealed partial class ArrowRainGameInputSystem : ProjectileGameInputSystem
{
    [Dependency] private partial GameCore Core { get; }

    protected override void Fire(SkillProfile skill)
    {
        var data = skill.SkillData;
        // The push counts up to 1 only: a range of 8 with a modifier of 2 gives 5 at half push,
        // and 10 at a length of 1 or more.
        var range = (data.Get<float>(NetworkDataType.Range) + Inventory.RangeWeaponModifier) * MathF.Min(ShootDir.Length(), 1);
        // Passed by reference, as this call may change the range. It has to come before Describe
        // and the landing place, which both use the result.
        BendShot(skill, ref range);
        var direction = Normalize(ShootDir);
        var ahead = new Vector3(direction.X, 0, direction.Y);
        var origin = PlayerObject.Transform.Position;
        var shot = Describe(skill, direction, Tick, range);
        var rain = Core.SceneObjectFactory.Instantiate<ArrowRainController>(origin + ahead * range, Quaternion.Identity);
        rain.Setup(new ArrowRainProperties(
            shot.PlayerNetId,
            shot.AttackId,
            Tick,
            origin,
            ahead,
            range,
            shot.ProjectileRadius,
            shot.Damage,
            shot.Knockback,
            data.Get<short>(NetworkDataType.Duration),
            data.Get<short>(NetworkDataType.StartDelay),
            data.Get<short>(NetworkDataType.Interval),
            skill.Rarity,
            skill.Category,
            shot.IsCritical,
            shot.StatusShootArray,
            shot.VisualEffectWeapons));
        ServerSpawnController.SpawnObject(rain.SceneObject);
    }
}
