using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Skills;
using Game.Platform.Objects;

namespace Game.Match.Specials;

/// <summary>Starts the special of a character; what that is, its descendants know, and say with <see cref="StartsAttribute"/>.</summary>
/// <remarks>The use is spent when the input arrives, the special begins at the tick that the player meant.</remarks>
public abstract class SpecialGameInputSystem : GameInputSystem<SpecialGameInput>
{
    protected SpecialGameInput Special => Input;

    /// <summary>What the player has in the slot for specials.</summary>
    protected SkillProfile Skill { get; private set; } = null!;

    public override bool PreValidate(out NetworkErrorType error)
    {
        error = NetworkErrorType.None;
        if (Health.IsDead())
            return false;

        if (Special.SlotType == InventorySlotType.Special && Inventory.CanUseSkill(InventorySlotType.Special))
            return true;

        error = NetworkErrorType.CantUse;
        return false;
    }

    public override bool Validate(out NetworkErrorType error) => base.Validate(out error) && !Health.IsDead();

    public override void PreExecute() => Inventory.UseSkillInSlot(InventorySlotType.Special, Special.InputTick);

    /// <summary>Tells, on the server, what reacts to specials; descendants then start theirs.</summary>
    public override void ExecuteLogic()
    {
        if (!IsServer || !PlayerObject.Exists())
            return;

        foreach (var observer in PlayerObject.Each<ISpecialServer>())
            observer.OnSpecialUsed(Special, Skill);
    }

    protected internal override void Setup(GameInput input)
    {
        base.Setup(input);
        Skill = Inventory.GetSkillInSlot(InventorySlotType.Special)!;
    }
}
