/*
 * Turns a player's aim into a spear that strikes later. Fire works out the centre of the circle
 * from the push of the stick, picks the landing place inside the circle, and spawns a
 * FocusThrowController there. That controller waits until the delay in its properties has passed
 * and then does the damage. The aimed radius comes from the player's AimDynamicController, so that
 * component has to outlive the base call in ExecuteLogic.
 */
using System.Numerics;
using Game.Match.Animals;
using Game.Match.Flow;
using Game.Match.Input;
using Game.Match.Pools;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Platform.Collections;
using Game.Platform.Geometry;

namespace Game.Match.Weapons;

/// <summary>Throws a spear to a random place in a circle, which shrinks while the player aims.</summary>
[Fires(SkillCategory.FocusThrow)]
public sealed partial class FocusThrowGameInputSystem : ProjectileGameInputSystem
{
    [Dependency] private partial GameCore Core { get; }

    private const float Closed = 1e-5f;

    public override void ExecuteLogic()
    {
        base.ExecuteLogic();
        // Removed after the base logic, because Fire reads the shrunken radius from this
        // component.
        if (PlayerObject.GetComponent<AimDynamicController>() is { } aim)
            aim.DestroyController();
    }

    protected override void Fire(SkillProfile skill)
    {
        var data = skill.SkillData;
        var origin = PlayerObject.Transform.Position;
        var range = data.Get<float>(NetworkDataType.Range) + Inventory.RangeWeaponModifier;
        // A partial push aims nearer: with a range of 10, a push of 0.5 puts the centre 5 units
        // ahead. Longer input is cut to length 1, so the centre stays within range.
        var push = ShootDir.Length() > 1 ? Normalize(ShootDir) : ShootDir;
        var ahead = new Vector3(push.X, 0, push.Y);
        var center = origin + ahead * range;
        var smallest = data.Get<float>(NetworkDataType.MinValue);
        var radius = PlayerObject.GetComponent<AimDynamicController>() is { } aim ? aim.CurrentValue : data.Get<float>(NetworkDataType.Radius);
        var place = center;
        // A circle that has closed to its smallest radius hits its centre exactly; a wider one
        // scatters the spear.
        if (MathF.Abs(radius - smallest) > Closed)
        {
            var drawn = GeometryUtils.RandomPointInCircle(new Vector2(center.X, center.Z), radius, Random);
            place = new Vector3(drawn.X, 0, drawn.Y);
        }

        var shot = Describe(skill, Normalize(push), Tick, range);
        var spear = Core.SceneObjectFactory.Instantiate<FocusThrowController>(place, Quaternion.Identity);
        spear.Setup(new FocusThrowProperties(
            shot.PlayerNetId,
            shot.AttackId,
            Tick,
            origin,
            ahead,
            center,
            range,
            radius,
            smallest,
            shot.Damage,
            shot.Knockback + GetItemKnockback(skill),
            data.Get<short>(NetworkDataType.StartDelay),
            skill.Rarity,
            shot.IsCritical,
            shot.StatusShootArray,
            shot.VisualEffectWeapons), skill.Category);
        ServerSpawnController.SpawnObject(spear.SceneObject);
    }
}
