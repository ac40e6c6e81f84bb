using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Skills;

namespace Game.Match.Items;

/// <summary>Puts on a vest, unless the player is as well protected as he can be.</summary>
public sealed class BulletProofGameInputSystem(
    HealthController health, GameInventoryController inventory, ConsumableGameInput input, SceneObject playerSceneObject, uint playerNetId)
    : ConsumableGameInputSystem(inventory, input, playerSceneObject, playerNetId)
{
    public override bool PreValidate(out NetworkErrorType error) =>
        base.PreValidate(out error) && !health.IsDead() && (health.MaxShield == 0 || health.CurrentShield < health.MaxShield);

    protected override void Use(SkillProfile skill) =>
        health.SetShield(skill.SkillData.Get<short>(NetworkDataType.Shield), ChangeHealthOrigin.ShieldConsumable, infinite: false, skipSound: false, overrideAmount: false);
}
