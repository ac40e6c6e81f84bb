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
public readonly partial record struct SpecialGameInput(InventorySlotType SlotType, int InputTick, short InputDelay, StickRelease Stick) : IInventorySlotGameInput<SpecialGameInput>
{
    public Vector2 MoveDir => Stick.Direction;

    public static int GetExecutionTick(SpecialGameInput input, int now) => input.InputTick + input.InputDelay;

    public static SpecialGameInput Believe(SpecialGameInput input, int now, int wait)
    {
        // Tick and delay together say when; a special that need not wait may have been meant for a tick that has passed.
        var tick = GameInput.Believe(input.InputTick, now, wait);
        var shortest = wait > 0 ? Math.Max(now + wait - tick, 0) : 0;
        return input with { InputTick = tick, InputDelay = (short)Math.Clamp(input.InputDelay, shortest, now + wait + GameCoreConstants.MaxTicksEarly - tick) };
    }

    /// <summary>What a special does is a matter of its sub-category.</summary>
    public static GameInputSystem? TakeSystem(SpecialGameInput input, GameInputSystemReserve reserve, GameInventoryController inventory) =>
        StartSpecial(reserve, inventory, subCategory: null);

    /// <param name="reserve">Where systems are taken from.</param>
    /// <param name="inventory">The player's.</param>
    /// <param name="subCategory">The only one that takes this input; none for all.</param>
    internal static GameInputSystem? StartSpecial(GameInputSystemReserve reserve, GameInventoryController inventory, SkillSubCategory? subCategory) =>
        inventory.GetSkillInSlot(InventorySlotType.Special) is { } skill && (subCategory == null || subCategory == skill.SubCategory)
            ? reserve.Take(Classes.With<StartsAttribute>().Find(skill.SubCategory))
            : null;
}

/// <summary>The player lets go of a special that was charged.</summary>
/// <param name="Special">Where to; its tick is that in which the side that reads it heard of it.</param>
/// <param name="DeltaTick">For how many ticks it was held.</param>
[Input(InputType.SpecialUp), Wire(WireForm.Fixed)]
public readonly partial record struct SpecialUpGameInput(SpecialGameInput Special, short DeltaTick) : IInventorySlotGameInput<SpecialUpGameInput>
{
    public SpecialUpGameInput(Vector2 direction, int inputTick, short deltaTick) : this(new SpecialGameInput(InventorySlotType.Special, inputTick, 0, direction), deltaTick)
    {
    }

    public InventorySlotType SlotType => Special.SlotType;

    public static SpecialUpGameInput Believe(SpecialUpGameInput input, int now, int wait) => input with { Special = SpecialGameInput.Believe(input.Special, now, wait) };

    public static GameInputSystem? TakeSystem(SpecialUpGameInput input, GameInputSystemReserve reserve, GameInventoryController inventory) =>
        SpecialGameInput.StartSpecial(reserve, inventory, SkillSubCategory.ChargedDash);

    /// <summary>The charge ends when the other side hears of it.</summary>
    public static SpecialUpGameInput OnRead(SpecialUpGameInput input) => input with { Special = input.Special with { InputTick = GameCore.Tick } };
}

/// <summary>The player chooses what to play.</summary>
[Input(InputType.MusicAura, IsReliable = false), Wire(WireForm.Fixed)]
public readonly partial record struct MusicAuraSpecialGameInput(SpecialGameInput Special, [property: Wire(WireForm.Int16)] MusicAuraType Type)
    : IInventorySlotGameInput<MusicAuraSpecialGameInput>
{
    public MusicAuraSpecialGameInput(Vector2 direction, int inputTick, MusicAuraType type) : this(new SpecialGameInput(InventorySlotType.Special, inputTick, 0, direction), type)
    {
    }

    public InventorySlotType SlotType => Special.SlotType;

    public static MusicAuraSpecialGameInput Believe(MusicAuraSpecialGameInput input, int now, int wait) =>
        input with { Special = SpecialGameInput.Believe(input.Special, now, wait) };

    public static GameInputSystem? TakeSystem(MusicAuraSpecialGameInput input, GameInputSystemReserve reserve, GameInventoryController inventory) =>
        SpecialGameInput.StartSpecial(reserve, inventory, SkillSubCategory.MusicAura);

    /// <summary>Only an instinct plays all songs at once, and nobody asks for that.</summary>
    public static MusicAuraSpecialGameInput OnRead(MusicAuraSpecialGameInput input) =>
        input.Type is >= MusicAuraType.None and < MusicAuraType.All ? input : throw new WireException($"Nobody can choose the song {input.Type}.");
}

/// <summary>Something set off an ability of the player. Only what happens in the match does so; a client cannot ask for one.</summary>
[Input(InputType.TriggeredAbility), Wire(WireForm.Fixed)]
public readonly partial record struct TriggeredAbilityGameInput(SpecialGameInput Special) : IInventorySlotGameInput<TriggeredAbilityGameInput>
{
    public InventorySlotType SlotType => Special.SlotType;

    public static GameInputSystem? TakeSystem(TriggeredAbilityGameInput input, GameInputSystemReserve reserve, GameInventoryController inventory) => null;
}

/// <summary>The player ends a skill that is still going on.</summary>
[Input(InputType.CancelSkill), Wire]
public readonly partial record struct CancelSkillGameInput(InventorySlotType SlotType) : IInventorySlotGameInput<CancelSkillGameInput>
{
    public static GameInputSystem? TakeSystem(CancelSkillGameInput input, GameInputSystemReserve reserve, GameInventoryController inventory) =>
        inventory.GetSkillInSlot(input.SlotType) is { } skill ? reserve.Take(Classes.With<CancelsAttribute>().Find(skill.SubCategory)) : null;
}
