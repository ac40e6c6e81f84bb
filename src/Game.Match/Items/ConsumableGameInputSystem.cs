using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Skills;
using Game.Platform.Objects;

namespace Game.Match.Items;

/// <summary>Uses up what is in a pocket, once the server agrees.</summary>
public abstract class ConsumableGameInputSystem : GameInputSystem<ConsumableGameInput>
{
    /// <summary>A host has emptied the slot by the time it tells of the use.</summary>
    private SkillSubCategory _used;

    public override bool PreValidate(out NetworkErrorType error) => base.PreValidate(out error) && GenericValidate();

    public override bool Validate(out NetworkErrorType error) => base.Validate(out error) && GenericValidate();

    public override void ExecuteLogic()
    {
        if (!IsServer || Inventory.GetSkillInSlot(Input.SlotType) is not { } skill)
            return;

        _used = skill.SubCategory;
        if (Use(skill))
            Inventory.UseSkillInSlot(Input.SlotType, Tick, removeAfterUse: true);
    }

    public override void ExecutePosNotify()
    {
        if (_used == SkillSubCategory.None && Inventory.GetSkillInSlot(Input.SlotType) is { } skill)
            _used = skill.SubCategory;

        foreach (var observer in PlayerObject.Each<IConsumable>())
            observer.OnConsumableUsed(_used, abilityGraphId: -1);
    }

    /// <summary>On the server, lets the item do its work; false when there was nothing to do and the player keeps it.</summary>
    protected abstract bool Use(SkillProfile skill);

    private bool GenericValidate() =>
        Input.SlotType is InventorySlotType.FirstConsumable or InventorySlotType.SecondConsumable or InventorySlotType.ThirdConsumable
        && Inventory.HasSkillInSlot(Input.SlotType)
        && !Inventory.IsSlotLocked(Input.SlotType, Tick);
}
