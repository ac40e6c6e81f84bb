using System.Numerics;
using Engine.Network;
using Game.Match.Inventory;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;

namespace Game.Match.Input;

/// <summary>The player uses the special.</summary>
/// <param name="SlotType">The special's slot.</param>
/// <param name="InputTick">The tick for which the client has made the input.</param>
/// <param name="InputDelay">Ticks for which the special waits for its previous use.</param>
/// <param name="Stick">The direction and how far the stick was pushed.</param>
[Input(InputType.Special), Wire(WireForm.Fixed)]
public readonly partial record struct SpecialGameInput(InventorySlotType SlotType, int InputTick, short InputDelay, StickRelease Stick) : IInventorySlotGameInput<SpecialGameInput>
{
    public Vector2 MoveDir => Stick.Direction;

    public static int GetExecutionTick(SpecialGameInput input, int now) => input.InputTick + input.InputDelay;

    public static SpecialGameInput Believe(SpecialGameInput input, int now, int wait)
    {
        // Tick and delay together give the time of the use. A special that need not wait may be meant for a tick that has passed.
        var tick = GameInput.Believe(input.InputTick, now, wait);
        var shortest = wait > 0 ? Math.Max(now + wait - tick, 0) : 0;
        return input with { InputTick = tick, InputDelay = (short)Math.Clamp(input.InputDelay, shortest, now + wait + GameCoreConstants.MaxTicksEarly - tick) };
    }

    /// <summary>Takes the system for the special's subcategory.</summary>
    public static GameInputSystem? TakeSystem(SpecialGameInput input, GameInputSystemReserve reserve, GameInventoryController inventory) =>
        StartSpecial(reserve, inventory, subCategory: null);

    /// <param name="reserve">The pool of systems.</param>
    /// <param name="inventory">The player's inventory.</param>
    /// <param name="subCategory">The only subcategory that takes this input; null for all.</param>
    internal static GameInputSystem? StartSpecial(GameInputSystemReserve reserve, GameInventoryController inventory, SkillSubCategory? subCategory) =>
        inventory.GetSkillInSlot(InventorySlotType.Special) is { } skill && (subCategory == null || subCategory == skill.SubCategory)
            ? reserve.Take(Classes.With<StartsAttribute>().Find(skill.SubCategory))
            : null;
}

/// <summary>The player releases a special that was charged.</summary>
/// <param name="Special">The direction. Its tick is that in which the reading machine received the input.</param>
/// <param name="DeltaTick">Ticks for which the special was charged.</param>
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

    /// <summary>Sets the tick at which the charge ends: when this machine receives the input.</summary>
    public static SpecialUpGameInput OnRead(SpecialUpGameInput input) => input with { Special = input.Special with { InputTick = GameCore.Tick } };
}

/// <summary>The player chooses the song of a musical special.</summary>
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

    /// <summary>Refuses the song with all effects, which only an instinct plays.</summary>
    public static MusicAuraSpecialGameInput OnRead(MusicAuraSpecialGameInput input) =>
        input.Type is >= MusicAuraType.None and < MusicAuraType.All ? input : throw new WireException($"Nobody can choose the song {input.Type}.");
}

/// <summary>An event of the match has triggered an ability of the player. Clients cannot send this input.</summary>
[Input(InputType.TriggeredAbility), Wire(WireForm.Fixed)]
public readonly partial record struct TriggeredAbilityGameInput(SpecialGameInput Special) : IInventorySlotGameInput<TriggeredAbilityGameInput>
{
    public InventorySlotType SlotType => Special.SlotType;

    public static GameInputSystem? TakeSystem(TriggeredAbilityGameInput input, GameInputSystemReserve reserve, GameInventoryController inventory) => null;
}

/// <summary>The player ends an active skill.</summary>
[Input(InputType.CancelSkill), Wire]
public readonly partial record struct CancelSkillGameInput(InventorySlotType SlotType) : IInventorySlotGameInput<CancelSkillGameInput>
{
    public static GameInputSystem? TakeSystem(CancelSkillGameInput input, GameInputSystemReserve reserve, GameInventoryController inventory) =>
        inventory.GetSkillInSlot(input.SlotType) is { } skill ? reserve.Take(Classes.With<CancelsAttribute>().Find(skill.SubCategory)) : null;
}
