using System.Numerics;
using Engine.Network;
using Game.Match.Inventory;
using Game.Match.Items;

namespace Game.Match.Input;

/// <summary>The player uses a consumable.</summary>
/// <param name="SlotType">The consumable's slot.</param>
/// <param name="Tick">The tick that the player means it for.</param>
/// <param name="Stick">Where to, and how far.</param>
/// <param name="UseDelay">In how many ticks it takes effect.</param>
[Input(InputType.Consumable, IsRelayed = false), Wire(WireForm.Fixed)]
public sealed partial record ConsumableGameInput(InventorySlotType SlotType, int Tick, StickAim Stick, short UseDelay) : InventorySlotGameInput(SlotType)
{
    private bool _isBroadcastable;

    public Vector2 AimDir => Stick.Direction;

    public override bool IsBroadcastable() => _isBroadcastable;

    public void SetIsBroadCastable(bool isBroadcastable) => _isBroadcastable = isBroadcastable;

    public override int GetExecutionTick(int now) => now + UseDelay;

    /// <summary>What a consumable does is a matter of its sub-category.</summary>
    public override GameInputSystem? TakeSystem(GameInputSystemReserve reserve, GameInventoryController inventory) =>
        inventory.GetSkillInSlot(SlotType) is { } skill ? reserve.Take(Classes.With<ConsumesAttribute>().Find(skill.SubCategory)) : null;
}

/// <summary>The player uses a med-kit.</summary>
[Input(InputType.Heal, IsRelayed = false), Wire(WireForm.Fixed)]
public sealed partial record HealGameInput(InventorySlotType SlotType, int Tick) : InventorySlotGameInput(SlotType);

/// <summary>The player buys a med-kit.</summary>
[Input(InputType.MedKitPurchase, IsRelayed = false), Wire(WireForm.Fixed)]
public sealed partial record MedKitPurchaseInput(InventorySlotType SlotType, int Tick) : InventorySlotGameInput(SlotType);

/// <summary>The player buys the consumable that is on offer.</summary>
[Input(InputType.ConsumablePurchase, IsRelayed = false), Wire(WireForm.Fixed)]
public sealed partial record ConsumablePurchaseInput(InventorySlotType SlotType, int Tick) : InventorySlotGameInput(SlotType);
