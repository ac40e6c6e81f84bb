using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Skills;

namespace Game.Match.Items;

/// <summary>Uses up what is in a pocket, once the server agrees.</summary>
public abstract class ConsumableGameInputSystem : GameInputSystem<ConsumableGameInput>
{
    public override bool PreValidate(out NetworkErrorType error) => base.PreValidate(out error) && GenericValidate();

    public override bool Validate(out NetworkErrorType error) => base.Validate(out error) && GenericValidate();

    public override void ExecuteLogic()
    {
        if (!IsServer || Inventory.GetSkillInSlot(Input.SlotType) is not { } skill)
            return;

        Use(skill);
        Inventory.UseSkillInSlot(Input.SlotType, Tick, removeAfterUse: true);
    }

    /// <summary>On the server, lets the item do its work.</summary>
    protected abstract void Use(SkillProfile skill);

    private bool GenericValidate() =>
        Input.SlotType is InventorySlotType.FirstConsumable or InventorySlotType.SecondConsumable or InventorySlotType.ThirdConsumable
        && Inventory.HasSkillInSlot(Input.SlotType)
        && !Inventory.IsSlotLocked(Input.SlotType, Tick);
}
