using System.Numerics;
using Engine.Network;
using Game.Match.Inventory;

namespace Game.Match.Input;

/// <summary>The player aims a weapon.</summary>
[Input(InputType.Aim, IsReliable = false), Wire(WireForm.Fixed)]
public partial record AimGameInput(AimedSlot Slot, int Tick) : InventorySlotGameInput(Slot.Flags.SlotType)
{
    public Vector2 AimDir => Slot.Direction;

    public bool CanUse => Slot.Flags.Sixth;

    /// <summary>The stick is where letting go does nothing.</summary>
    public bool IsCancelling => Slot.Flags.Seventh;
}

/// <summary>The player aims a skill that changes while it is aimed.</summary>
[Input(InputType.AimDynamic, IsReliable = false), Wire(WireForm.Fixed)]
public sealed partial record AimDynamicGameInput(AimedSlot Slot, int Tick) : AimGameInput(Slot, Tick)
{
    /// <summary>The finger has moved; only the player's own program knows.</summary>
    public bool IsDragging { get; init; }
}

/// <summary>The player aims a special or a consumable.</summary>
[Input(InputType.AimGeneric, IsReliable = false), Wire(WireForm.Fixed)]
public sealed partial record AimGenericGameInput(AimedSlot Slot, int Tick) : AimGameInput(Slot, Tick);

/// <summary>The player begins to aim a weapon that fires bursts.</summary>
[Input(InputType.AimShoot), Wire(WireForm.Fixed)]
public sealed partial record AimShootGameInput(AimedSlot Slot, int Tick) : AimGameInput(Slot, Tick);

/// <summary>The player no longer aims a weapon, which shows after some ticks.</summary>
[Input(InputType.AimHide, IsReliable = false), Wire(WireForm.Fixed)]
public sealed partial record AimHideGameInput(short DelayToHide) : GameInput
{
    public override int GetExecutionTick(int now) => now + DelayToHide;
}

/// <summary>The player no longer aims a special or a consumable.</summary>
[Input(InputType.AimHideGeneric), Wire(WireForm.Fixed)]
public sealed partial record AimHideGenericGameInput(InventorySlotType SlotType, short DelayToHide, bool Cancelled) : GameInput
{
    public InventorySlotType SlotType { get; } = InventorySlotGameInput.Check(SlotType);

    public override int GetExecutionTick(int now) => now + DelayToHide;
}

/// <summary>The player no longer aims a skill that changes while it is aimed.</summary>
[Input(InputType.AimHideDynamic), Wire(WireForm.Fixed)]
public sealed partial record AimHideDynamicGameInput(InventorySlotType SlotType, bool Cancelled, int TickToHide) : GameInput
{
    public InventorySlotType SlotType { get; } = InventorySlotGameInput.Check(SlotType);

    public override int GetExecutionTick(int now) => TickToHide;
}

/// <summary>The player lets go of a weapon that fires bursts, which fires unless it is cancelled.</summary>
[Input(InputType.AimShootCancel), Wire]
public sealed partial record AimShootCancelGameInput(SlotFlags Slot, byte Delay, byte Angle) : GameInput
{
    /// <param name="slotType">The weapon's slot.</param>
    /// <param name="direction">Where it fires.</param>
    /// <param name="canceled">It does not.</param>
    /// <param name="delayToHide">In how many ticks, of which the low byte travels.</param>
    /// <param name="buffered">The use was spent before.</param>
    public AimShootCancelGameInput(InventorySlotType slotType, Vector2 direction, bool canceled = false, short delayToHide = 0, bool buffered = false)
        : this(new SlotFlags(slotType, buffered, canceled), (byte)delayToHide, PackedDirection.Pack(direction))
    {
    }

    public InventorySlotType SlotType => Slot.SlotType;

    public bool Buffered => Slot.Sixth;

    public bool Canceled => Slot.Seventh;

    public short DelayToHide => Delay;

    public Vector2 Direction => PackedDirection.Unpack(Angle);

    public override int GetExecutionTick(int now) => now + Delay;
}
