using System.Numerics;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Platform.Geometry;

namespace Game.Match.Weapons;

/// <summary>Returns a shot to its shooter, with the same speed and range.</summary>
public sealed partial class CounterShot
{
    [Dependency] private static partial GameCore Core { get; }
    [Dependency] private static partial AnswerCount Answers { get; }

    /// <summary>The range in world units, if the attacker's weapon has none.</summary>
    [Field] private float _range = 40;
    [Field] private short _damage = 250;
    [Field] private float _speed = 30;

    [Field] private float _radius = 0.7f;
    [Field] private float _knockback = 25;

    /// <summary>Whether a hit comes from a shot. Melee attacks, bombs and rains of arrows are not returned.</summary>
    public static bool IsShot(HitData hit) =>
        hit.SkillSubCategory is not (SkillSubCategory.RoundMelee or SkillSubCategory.FocusThrow or SkillSubCategory.BowArrowRain)
        && (hit.SkillCategory is SkillCategory.Bow or SkillCategory.Gun or SkillCategory.MachineGun or SkillCategory.Spear
                or SkillCategory.WeaponBow or SkillCategory.WeaponGun or SkillCategory.WeaponSpear
            || hit is { SkillCategory: SkillCategory.Special, SkillSubCategory: SkillSubCategory.BeeTurretProjectile });

    /// <summary>On the server, shoots at the attacker.</summary>
    /// <param name="owner">The network id of the player who returns the shot.</param>
    /// <param name="from">The start of the shot.</param>
    public void Return(uint owner, Vector3 from, HitData hit, SceneObject attacker)
    {
        var (range, speed) = (_range, _speed);
        if (attacker.GetComponent<GameInventoryController>()?.GetAnySkillProfile(hit.SkillCategory) is { Skill.SkillData: { } weapon })
        {
            range = weapon.TryGet(NetworkDataType.Range, out float itsRange) ? itsRange : range;
            speed = weapon.TryGet(NetworkDataType.Speed, out float itsSpeed) ? itsSpeed : speed;
        }

        var direction = (attacker.Transform.Position - from).ToDirection();
        var damage = hit.Damage < 1 ? _damage : (short)Math.Min(hit.Damage, short.MaxValue);
        var shot = Core.SceneObjectFactory.Instantiate<ProjectileController>();
        shot.Transform.Position = from;
        shot.SetupProjectile(new ProjectileProperties(
            owner, ++Answers.Last, GameCore.Tick, damage, _radius, speed, range, _knockback, direction.ToVector2(), from.ToVector2(),
            SkillCategory.Bow, SkillSubCategory.BowLong, IsCritical: false, StatusShootArray: null, VisualEffectWeapons: null, SkillRarity.Common, AbilityGraphId: -1));
        ServerSpawnController.SpawnObject(shot.SceneObject);
    }

    /// <summary>Counts the returned shots, so that their ids differ from each other and from those of players' own shots.</summary>
    private sealed class AnswerCount
    {
        public int Last { get; set; } = 10000;
    }
}
