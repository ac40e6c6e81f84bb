using Game.Match.Inventory;
using Game.Match.Skills;

namespace Game.Match.Input;

/// <summary>Uses a skill: spends the use when it is ordered, and carries it out when it is due, if its player still can.</summary>
public abstract class SkillUseGameInputSystem<TInput> : GameInputSystem<TInput> where TInput : struct, IInventorySlotGameInput<TInput>
{
    private SkillProfile? _ordered;

    /// <summary>The player is stunned, and the skill does not help.</summary>
    protected virtual bool IsHelpless => Inventory.IsLockedStunOnTick(Input.SlotType);

    /// <summary>The player can still do what he ordered.</summary>
    protected bool IsStillAble => IsStillThere && !IsHelpless;

    /// <summary>The slot may hold something else by now. Clients get another copy whenever the server tells of it.</summary>
    private bool IsStillThere =>
        _ordered != null && !Health.IsDead() && Inventory.GetSkillInSlot(Input.SlotType) is { } held
        && (held == _ordered || (!IsServer && (held.Category, held.SubCategory, held.Rarity) == (_ordered.Category, _ordered.SubCategory, _ordered.Rarity)));

    public override bool Uses(InventorySlotType slot) => Input.SlotType == slot;

    public override bool Validate(out NetworkErrorType error) => base.Validate(out error) && IsStillAble;

    /// <summary>Whoever is stunned before it is due keeps the use.</summary>
    public override void Fail()
    {
        if (IsServer && PlayerObject.Exists() && IsStillThere && IsHelpless)
            Inventory.Uses.GiveBack(Input.SlotType);
    }

    public override void Setup(TInput input)
    {
        base.Setup(input);
        _ordered = Inventory.GetSkillInSlot(input.SlotType);
    }

    protected void Spend(InventorySlotType slot, int tick)
    {
        // A client has reserved the use that it sends; the server does not ask it when the next one may be.
        if (IsReceived)
            Inventory.GetSlotPossibleDelay(slot);

        Inventory.UseSkillInSlot(slot, tick);
    }
}
