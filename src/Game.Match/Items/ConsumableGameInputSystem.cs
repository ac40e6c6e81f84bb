using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Skills;

namespace Game.Match.Items;

/// <summary>Uses up what is in a pocket, once the server agrees.</summary>
public abstract class ConsumableGameInputSystem(GameInventoryController inventory, ConsumableGameInput input, SceneObject playerSceneObject, uint playerNetId)
    : GameInputSystem(playerSceneObject, playerNetId)
{
    public override bool PreValidate(out NetworkErrorType error) => base.PreValidate(out error) && GenericValidate();

    public override bool Validate(out NetworkErrorType error) => base.Validate(out error) && GenericValidate();

    public override void ExecuteLogic()
    {
        if (!IsServer || inventory.GetSkillInSlot(input.SlotType) is not { } skill)
            return;

        Use(skill);
        inventory.UseSkillInSlot(input.SlotType, Tick, removeAfterUse: true);
    }

    /// <summary>On the server, lets the item do its work.</summary>
    protected abstract void Use(SkillProfile skill);

    private bool GenericValidate() =>
        input.SlotType is InventorySlotType.FirstConsumable or InventorySlotType.SecondConsumable or InventorySlotType.ThirdConsumable
        && inventory.HasSkillInSlot(input.SlotType)
        && !inventory.IsSlotLocked(input.SlotType, Tick);
}
