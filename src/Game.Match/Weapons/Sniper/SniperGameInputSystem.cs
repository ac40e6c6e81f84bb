/*
 * Fires a single bullet in a random direction within the current spread, and then removes the
 * controller that narrowed this spread during aiming.
 */
using Game.Match.Animals;
using Game.Match.Input;
using Game.Match.Skills;
using Game.Platform.Geometry;

namespace Game.Match.Weapons;

/// <summary>Shoots one bullet. The longer the player has aimed, the smaller is its spread.</summary>
[Fires(SkillCategory.Spear)]
public sealed class SniperGameInputSystem : ProjectileGameInputSystem
{
    public override bool RunOnClientExecutor => true;

    public override void ExecuteLogic()
    {
        base.ExecuteLogic();
        if (PlayerObject.GetComponent<AimDynamicController>() is { } aim)
            aim.DestroyController();
    }

    protected override void Fire(SkillProfile skill)
    {
        // Without an aim controller the full angle of the skill applies.
        var spread = PlayerObject.GetComponent<AimDynamicController>() is { } aim ? aim.CurrentValue : skill.SkillData.Get<short>(NetworkDataType.Angle);
        // Stored back in ShootDir, so that whatever reads it afterwards follows the bullet and not
        // the original aim.
        ShootDir = GeometryUtils.RandomAngle(spread, Normalize(ShootDir), Random);
        Spawn(Describe(skill, ShootDir, Tick, skill.SkillData.Get<float>(NetworkDataType.Range) + Inventory.RangeWeaponModifier));
    }
}
