using System.Numerics;
using Engine.Network;
using Game.Match.Inventory;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;

namespace Game.Match.Input;

/// <summary>The player uses the special.</summary>
/// <param name="SlotType">The special's slot.</param>
/// <param name="InputTick">The tick that the player means it for.</param>
/// <param name="InputDelay">How many ticks it waits for the use before.</param>
/// <param name="Stick">Where to, and how far.</param>
[Input(InputType.Special), Wire(WireForm.Fixed)]
public partial record SpecialGameInput(InventorySlotType SlotType, int InputTick, short InputDelay, StickRelease Stick) : InventorySlotGameInput(SlotType)
{
    public Vector2 MoveDir => Stick.Direction;

    public override int GetExecutionTick(int now) => InputTick + InputDelay;

    public override GameInput Believe(int now) => this with { InputTick = Believe(InputTick, now), InputDelay = Math.Max(InputDelay, (short)0) };

    /// <summary>What a special does is a matter of its sub-category.</summary>
    public override GameInputSystem? TakeSystem(GameInputSystemReserve reserve, GameInventoryController inventory) => StartSpecial(reserve, inventory, subCategory: null);

    /// <param name="reserve">Where systems are taken from.</param>
    /// <param name="inventory">The player's.</param>
    /// <param name="subCategory">The only one that takes this input; none for all.</param>
    private protected static GameInputSystem? StartSpecial(GameInputSystemReserve reserve, GameInventoryController inventory, SkillSubCategory? subCategory) =>
        inventory.GetSkillInSlot(InventorySlotType.Special) is { } skill && (subCategory == null || subCategory == skill.SubCategory)
            ? reserve.Take(Classes.With<StartsAttribute>().Find(skill.SubCategory))
            : null;
}

/// <summary>The player lets go of a special that was charged.</summary>
/// <param name="SlotType">The special's slot.</param>
/// <param name="InputTick">The tick in which the side that reads it heard of it.</param>
/// <param name="InputDelay">0.</param>
/// <param name="Stick">Where to, and how far.</param>
/// <param name="DeltaTick">For how many ticks it was held.</param>
[Input(InputType.SpecialUp), Wire(WireForm.Fixed)]
public sealed partial record SpecialUpGameInput(InventorySlotType SlotType, int InputTick, short InputDelay, StickRelease Stick, short DeltaTick)
    : SpecialGameInput(SlotType, InputTick, InputDelay, Stick)
{
    public SpecialUpGameInput(Vector2 direction, int inputTick, short deltaTick) : this(InventorySlotType.Special, inputTick, 0, direction, deltaTick)
    {
    }

    public override int GetExecutionTick(int now) => 0;

    public override GameInputSystem? TakeSystem(GameInputSystemReserve reserve, GameInventoryController inventory) => StartSpecial(reserve, inventory, SkillSubCategory.ChargedDash);

    /// <summary>The charge ends when the other side hears of it.</summary>
    protected override GameInput OnRead() => this with { InputTick = GameCore.Tick };
}

/// <summary>The player chooses what to play.</summary>
[Input(InputType.MusicAura, IsReliable = false), Wire(WireForm.Fixed)]
public sealed partial record MusicAuraSpecialGameInput(InventorySlotType SlotType, int InputTick, short InputDelay, StickRelease Stick, [Wire(WireForm.Int16)] MusicAuraType Type)
    : SpecialGameInput(SlotType, InputTick, InputDelay, Stick)
{
    public MusicAuraSpecialGameInput(Vector2 direction, int inputTick, MusicAuraType type) : this(InventorySlotType.Special, inputTick, 0, direction, type)
    {
    }

    public override int GetExecutionTick(int now) => 0;

    public override GameInputSystem? TakeSystem(GameInputSystemReserve reserve, GameInventoryController inventory) => StartSpecial(reserve, inventory, SkillSubCategory.MusicAura);
}

/// <summary>Something set off an ability of the player. Only what happens in the match does so; a client cannot ask for one.</summary>
[Input(InputType.TriggeredAbility), Wire(WireForm.Fixed)]
public sealed partial record TriggeredAbilityGameInput(InventorySlotType SlotType, int InputTick, short InputDelay, StickRelease Stick)
    : SpecialGameInput(SlotType, InputTick, InputDelay, Stick)
{
    public override GameInputSystem? TakeSystem(GameInputSystemReserve reserve, GameInventoryController inventory) => null;
}

/// <summary>The player ends a skill that is still going on.</summary>
[Input(InputType.CancelSkill), Wire]
public sealed partial record CancelSkillGameInput(InventorySlotType SlotType) : InventorySlotGameInput(SlotType)
{
    public override GameInputSystem? TakeSystem(GameInputSystemReserve reserve, GameInventoryController inventory) =>
        inventory.GetSkillInSlot(SlotType) is { } skill ? reserve.Take(Classes.With<CancelsAttribute>().Find(skill.SubCategory)) : null;
}
