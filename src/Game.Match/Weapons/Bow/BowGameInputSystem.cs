using System.Numerics;
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Skills;
using Game.Match.Visibility;

namespace Game.Match.Weapons;

/// <summary>Shoots one arrow, which leaves with the next tick.</summary>
public sealed class BowGameInputSystem(
    HealthController? health, GameInventoryController inventory, VisibilityController? visibilityController, ShootGameInput shoot, SceneObject playerSceneObject, uint playerNetId)
    : ProjectileGameInputSystem(health, inventory, visibilityController, shoot, playerSceneObject, playerNetId)
{
    protected override void Fire(SkillProfile skill) =>
        Spawn(Describe(skill, Normalize(ShootDir), Tick + 1, skill.SkillData.Get<float>(NetworkDataType.Range) + Inventory.RangeWeaponModifier));
}
