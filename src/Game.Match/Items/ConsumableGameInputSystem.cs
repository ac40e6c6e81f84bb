using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Skills;
using Game.Platform.Objects;

namespace Game.Match.Items;

/// <summary>Uses a consumable, after the server's confirmation.</summary>
public abstract class ConsumableGameInputSystem : GameInputSystem<ConsumableGameInput>
{
    /// <summary>The used consumable. Its slot may be empty when clients show the use.</summary>
    protected SkillProfile? Skill { get; private set; }

    public override bool PreValidate(out NetworkErrorType error) => base.PreValidate(out error) && GenericValidate();

    /// <summary>A client does not check the slot, as the server has emptied it by the time the client shows the use.</summary>
    public override bool Validate(out NetworkErrorType error) => base.Validate(out error) && (IsServer ? GenericValidate() && Inventory.GetSkillInSlot(Input.SlotType) == Skill : Skill != null);

    public override void ExecuteLogic()
    {
        if (!IsServer || Inventory.GetSkillInSlot(Input.SlotType) is not { } skill)
            return;

        if (Use(skill))
            Inventory.UseSkillInSlot(Input.SlotType, Tick, removeAfterUse: true);
    }

    public override void ExecutePosNotify()
    {
        if (Skill is not { } used)
            return;

        foreach (var observer in PlayerObject.Each<IConsumable>())
            observer.OnConsumableUsed(used.SubCategory, used.AbilityGraphId);
    }

    /// <summary>On the server, applies the consumable; false when it had no effect, so that the player keeps it.</summary>
    protected abstract bool Use(SkillProfile skill);

    public override void Setup(ConsumableGameInput input)
    {
        base.Setup(input);
        Skill = Inventory.GetSkillInSlot(Input.SlotType);
    }

    private bool GenericValidate() =>
        Input.SlotType is InventorySlotType.FirstConsumable or InventorySlotType.SecondConsumable or InventorySlotType.ThirdConsumable
        && !Health.IsDead()
        && Inventory.HasSkillInSlot(Input.SlotType)
        && !Inventory.IsSlotLocked(Input.SlotType, Tick);
}
