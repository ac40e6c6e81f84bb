using Game.Match.Animals;
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Skills;
using Game.Match.Visibility;

namespace Game.Match.Weapons;

/// <summary>Swings a weapon all around its player.</summary>
public sealed class RoundMeleeGameInputSystem(
    HealthController? health, GameInventoryController inventory, VisibilityController? visibilityController, ShootGameInput shoot, SceneObject playerSceneObject, uint playerNetId)
    : ProjectileGameInputSystem(health, inventory, visibilityController, shoot, playerSceneObject, playerNetId)
{
    protected override void Fire(SkillProfile skill)
    {
        if (_sceneObject.GetComponent<RoundMeleeAttackController>() is not { } attack)
            return;

        var swing = Describe(skill, ShootDir, Tick, skill.SkillData.Get<float>(NetworkDataType.Range));
        attack.SetupAttack(
            Shoot.Tick, ProjectileId, swing.Damage, swing.MaxDistance, (int)swing.Knockback, skill.Category, swing.IsCritical, swing.StatusShootArray ?? []);
    }
}
