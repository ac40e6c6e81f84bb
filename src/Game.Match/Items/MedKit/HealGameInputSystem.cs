using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Skills;

namespace Game.Match.Items;

/// <summary>Uses the first med-kit that a player has, whichever was meant.</summary>
public sealed class HealGameInputSystem(HealthController health, GameInventoryController inventory, HealGameInput heal, SceneObject playerSceneObject, uint playerNetId)
    : GameInputSystem(playerSceneObject, playerNetId)
{
    public override bool PreValidate(out NetworkErrorType error) => base.PreValidate(out error) && GenericValidate();

    public override bool Validate(out NetworkErrorType error) => base.Validate(out error) && GenericValidate();

    public override void ExecuteLogic()
    {
        if (inventory.GetAnySkillProfile(SkillCategory.MedKit) is not { } kit)
            return;

        if (IsServer)
            health.HealPercent(kit.Skill.SkillData.Get<short>(NetworkDataType.Heal), ChangeHealthOrigin.HealConsumable, force: false);

        inventory.UseSkillInSlot(kit.Slot, heal.Tick, removeAfterUse: true);
    }

    private bool GenericValidate() =>
        inventory.HasSkillInSlot(heal.SlotType) && !inventory.IsHealSkillLocked(heal.Tick) && !health.IsDead() && health.CurrentHealth < health.MaxHealth;
}
