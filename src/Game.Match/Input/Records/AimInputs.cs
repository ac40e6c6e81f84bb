using System.Numerics;
using Engine.Network;
using Game.Match.Inventory;
using Game.Match.Simulation;

namespace Game.Match.Input;

/// <summary>The player aims a weapon.</summary>
[Input(InputType.Aim, IsReliable = false), Wire(WireForm.Fixed)]
public readonly partial record struct AimGameInput(AimedSlot Slot, int Tick) : IInventorySlotGameInput<AimGameInput>
{
    public InventorySlotType SlotType => Slot.Flags.SlotType;

    public Vector2 AimDir => Slot.Direction;

    public bool CanUse => Slot.Flags.Sixth;

    /// <summary>Whether the stick is in the area where releasing it cancels.</summary>
    public bool IsCancelling => Slot.Flags.Seventh;
}

/// <summary>The player aims a skill whose aim changes over time.</summary>
/// <param name="Aim">The slot and the direction.</param>
/// <param name="IsDragging">Whether the finger has moved; not sent to other machines.</param>
[Input(InputType.AimDynamic, IsReliable = false), Wire]
public readonly partial record struct AimDynamicGameInput(AimGameInput Aim, [property: Wire(WireForm.None)] bool IsDragging = false) : IInventorySlotGameInput<AimDynamicGameInput>
{
    public AimDynamicGameInput(AimedSlot slot, int tick, bool isDragging = false) : this(new AimGameInput(slot, tick), isDragging)
    {
    }

    public InventorySlotType SlotType => Aim.SlotType;

    public static AimDynamicGameInput Believe(AimDynamicGameInput input, int now, int wait) =>
        input with { Aim = input.Aim with { Tick = GameInput.Believe(input.Aim.Tick, now, wait) } };
}

/// <summary>The player aims a special or a consumable.</summary>
[Input(InputType.AimGeneric, IsReliable = false), Wire]
public readonly partial record struct AimGenericGameInput(AimGameInput Aim) : IInventorySlotGameInput<AimGenericGameInput>
{
    public AimGenericGameInput(AimedSlot slot, int tick) : this(new AimGameInput(slot, tick))
    {
    }

    public InventorySlotType SlotType => Aim.SlotType;
}

/// <summary>The player begins to aim a weapon that fires bursts.</summary>
[Input(InputType.AimShoot), Wire]
public readonly partial record struct AimShootGameInput(AimGameInput Aim) : IInventorySlotGameInput<AimShootGameInput>
{
    public AimShootGameInput(AimedSlot slot, int tick) : this(new AimGameInput(slot, tick))
    {
    }

    public InventorySlotType SlotType => Aim.SlotType;
}

/// <summary>The player no longer aims a weapon. The aim is hidden after some ticks.</summary>
[Input(InputType.AimHide, IsReliable = false), Wire(WireForm.Fixed)]
public readonly partial record struct AimHideGameInput(short DelayToHide) : IGameInput<AimHideGameInput>
{
    public static int GetExecutionTick(AimHideGameInput input, int now) => now + input.DelayToHide;
}

/// <summary>The player no longer aims a special or a consumable.</summary>
[Input(InputType.AimHideGeneric), Wire(WireForm.Fixed)]
public readonly partial record struct AimHideGenericGameInput(InventorySlotType SlotType, short DelayToHide, bool Cancelled) : IInventorySlotGameInput<AimHideGenericGameInput>
{
    public static int GetExecutionTick(AimHideGenericGameInput input, int now) => now + input.DelayToHide;
}

/// <summary>The player no longer aims a skill whose aim changes over time.</summary>
[Input(InputType.AimHideDynamic), Wire(WireForm.Fixed)]
public readonly partial record struct AimHideDynamicGameInput(InventorySlotType SlotType, bool Cancelled, int TickToHide) : IInventorySlotGameInput<AimHideDynamicGameInput>
{
    public static int GetExecutionTick(AimHideDynamicGameInput input, int now) => input.TickToHide;

    public static AimHideDynamicGameInput Believe(AimHideDynamicGameInput input, int now, int wait) =>
        input with { TickToHide = Math.Min(input.TickToHide, now + wait + GameCoreConstants.MaxTicksEarly) };
}

/// <summary>The player releases a weapon that fires bursts. It fires unless the player has cancelled.</summary>
[Input(InputType.AimShootCancel), Wire]
public readonly partial record struct AimShootCancelGameInput(SlotFlags Slot, byte Delay, byte Angle) : IInventorySlotGameInput<AimShootCancelGameInput>
{
    /// <param name="slotType">The weapon's slot.</param>
    /// <param name="direction">The direction of the burst.</param>
    /// <param name="canceled">Whether the weapon does not fire.</param>
    /// <param name="delayToHide">Ticks until the aim is hidden. Only the low byte is sent.</param>
    /// <param name="buffered">Whether the shot was buffered, so that its use is spent already.</param>
    public AimShootCancelGameInput(InventorySlotType slotType, Vector2 direction, bool canceled = false, short delayToHide = 0, bool buffered = false)
        : this(new SlotFlags(slotType, buffered, canceled), (byte)delayToHide, PackedDirection.Pack(direction))
    {
    }

    public InventorySlotType SlotType => Slot.SlotType;

    public bool Buffered => Slot.Sixth;

    public bool Canceled => Slot.Seventh;

    public short DelayToHide => Delay;

    public Vector2 Direction => PackedDirection.Unpack(Angle);

    public static int GetExecutionTick(AimShootCancelGameInput input, int now) => now + input.Delay;

    public static AimShootCancelGameInput Believe(AimShootCancelGameInput input, int now, int wait) => input with { Delay = (byte)GameInput.BelieveDelay(input.Delay, 0) };
}
