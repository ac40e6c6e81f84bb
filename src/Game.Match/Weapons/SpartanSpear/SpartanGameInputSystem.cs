/*
 * Prepares a SpartanSpearController for a shot and spawns it. The range is divided into waves
 * here, while the controller times them, places them and deals their damage.
 */
using System.Numerics;
using Game.Match.Flow;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Platform.Geometry;

namespace Game.Match.Weapons;

/// <summary>Starts an attack in which spears rise from the ground.</summary>
[Fires(SkillCategory.Spartan)]
public sealed partial class SpartanGameInputSystem : ProjectileGameInputSystem
{
    [Dependency] private partial GameCore Core { get; }

    protected override void Fire(SkillProfile skill)
    {
        BendShot(skill);
        var data = skill.SkillData;
        var ahead = Normalize(ShootDir).ToVector3();
        var range = data.Get<float>(NetworkDataType.Range);
        // The waves fill the range exactly: a range of 10 with a WaveSize of 3 gives 3 waves, each
        // 10 / 3 deep. There is at least one wave, so the division below is valid.
        var waves = SpartanSpearController.CountWaves(range, data.Get<float>(NetworkDataType.WaveSize));
        var origin = PlayerObject.Transform.Position + ahead * data.Get<float>(NetworkDataType.HitOffset);
        var shot = Describe(skill, Normalize(ShootDir), Tick, range);
        // Must come before Setup and Sharpen, as both take the knockback from this shot.
        shot = shot with { Knockback = shot.Knockback + GetItemKnockback(skill) };
        var spear = Core.SceneObjectFactory.Instantiate<SpartanSpearController>(origin, Rotation.Yaw(Rotation.YawOf(ahead)));
        spear.Setup(new AbilitySystemWeaponProperties(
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
            range / waves,
            ActualWave: 0,
            waves,
            data.Get<short>(NetworkDataType.DelayBetweenWaves),
            data.Get<short>(NetworkDataType.Duration),
            data.Get<short>(NetworkDataType.Angle),
            new Vector3(range),
            skill.Rarity));
        // Without this the controller has no shot, and its waves would be shown but deal no
        // damage.
        spear.Sharpen(shot);
        ServerSpawnController.SpawnObject(spear.SceneObject);
    }
}
