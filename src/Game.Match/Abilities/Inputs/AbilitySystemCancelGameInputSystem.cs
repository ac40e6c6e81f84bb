using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Skills;
using Game.Match.Specials;

namespace Game.Match.Abilities;

/// <summary>Cancels the player's special at their request, once in each process.</summary>
[Cancels(SkillSubCategory.AbilitySystemSpecial)]
public sealed class AbilitySystemCancelGameInputSystem : GameInputSystem<CancelSkillGameInput>
{
    private int _graphId;

    private AbilitySystem Abilities => PlayerObject.GetComponent<AbilitySystem>()!;

    public override bool PreValidate(out NetworkErrorType error)
    {
        error = NetworkErrorType.None;
        return Abilities.CanCancel(_graphId);
    }

    /// <summary>Checks again when the input is due, as an earlier one may have ended the special.</summary>
    public override bool Validate(out NetworkErrorType error) => base.Validate(out error) && PreValidate(out error);

    public override void ExecuteLogic()
    {
        if (IsServer)
            Cancel();
    }

    public override void ExecutePosNotify()
    {
        if (!IsServer)
            Cancel();
    }

    public override void Setup(CancelSkillGameInput input)
    {
        base.Setup(input);
        _graphId = Inventory.GetSkillInSlot(Input.SlotType)!.AbilityGraphId;
    }

    private void Cancel() => Abilities.CancelAbilityByInput(_graphId, InventorySlotType.Special);
}
