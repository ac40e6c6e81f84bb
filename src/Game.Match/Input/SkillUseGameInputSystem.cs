using Game.Match.Inventory;
using Game.Match.Skills;

namespace Game.Match.Input;

/// <summary>Uses a skill: spends the use when the input is queued, and carries it out when it is due, if the player is still able to.</summary>
public abstract class SkillUseGameInputSystem<TInput> : GameInputSystem<TInput> where TInput : struct, IInventorySlotGameInput<TInput>
{
    private SkillProfile? _ordered;

    /// <summary>Whether the player is stunned and cannot use this skill.</summary>
    protected virtual bool IsHelpless => Inventory.IsLockedStunOnTick(Input.SlotType);

    /// <summary>Whether the player can still carry out the use.</summary>
    protected bool IsStillAble => IsStillThere && !Health.IsDead() && !IsHelpless;

    /// <summary>Whether the slot still holds the same skill.</summary>
    private bool IsStillThere =>
        _ordered != null && Inventory.GetSkillInSlot(Input.SlotType) is { } held && (held == _ordered || (!IsServer && held.IsSameSkill(_ordered)));

    public override bool SpendsUse => true;

    public override bool Uses(InventorySlotType slot) => Input.SlotType == slot;

    public override bool Validate(out NetworkErrorType error) => base.Validate(out error) && IsStillAble;

    /// <summary>Returns a use that was not carried out, because its player was stunned, fell or jumped before it was due. In some modes, even the dead return.</summary>
    public override void Fail()
    {
        if (IsServer && PlayerObject.Exists() && IsStillThere)
            Inventory.Uses.GiveBack(Input.SlotType);
    }

    public override void Setup(TInput input)
    {
        base.Setup(input);
        _ordered = Inventory.GetSkillInSlot(input.SlotType);
    }

    protected void Spend(InventorySlotType slot, int tick)
    {
        // The client has reserved the use before sending it. The server has not yet, so it does so here.
        if (IsReceived)
            Inventory.GetSlotPossibleDelay(slot);

        Inventory.UseSkillInSlot(slot, tick);
    }
}
