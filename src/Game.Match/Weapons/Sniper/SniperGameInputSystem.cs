using System.Numerics;
using Game.Match.Animals;
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Skills;
using Game.Match.Visibility;
using Game.Platform.Geometry;

namespace Game.Match.Weapons;

/// <summary>Shoots one bullet, the more exactly the longer it was aimed.</summary>
public sealed class SniperGameInputSystem(
    HealthController? health, GameInventoryController inventory, VisibilityController? visibilityController, ShootGameInput shoot, SceneObject playerSceneObject, uint playerNetId)
    : ProjectileGameInputSystem(health, inventory, visibilityController, shoot, playerSceneObject, playerNetId)
{
    public override bool RunOnClientExecutor => true;

    public override void ExecuteLogic()
    {
        base.ExecuteLogic();
        if (_sceneObject.GetComponent<AimDynamicController>() is { } aim)
            aim.DestroyController();
    }

    protected override void Fire(SkillProfile skill)
    {
        var spread = _sceneObject.GetComponent<AimDynamicController>() is { } aim ? aim.CurrentValue : skill.SkillData.Get<short>(NetworkDataType.Angle);
        ShootDir = GeometryUtils.RandomAngle(spread, Normalize(ShootDir), _random);
        Spawn(Describe(skill, ShootDir, Tick, skill.SkillData.Get<float>(NetworkDataType.Range) + Inventory.RangeWeaponModifier));
    }
}
