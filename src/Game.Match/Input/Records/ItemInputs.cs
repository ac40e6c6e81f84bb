using System.Numerics;
using Engine.Network;
using Game.Match.Inventory;
using Game.Match.Items;

namespace Game.Match.Input;

/// <summary>The player uses a consumable.</summary>
/// <param name="SlotType">The consumable's slot.</param>
/// <param name="Tick">The tick for which the client has made the input.</param>
/// <param name="Stick">The direction and how far the stick is pushed.</param>
/// <param name="UseDelay">Ticks until the consumable takes effect.</param>
[Input(InputType.Consumable, IsRelayed = false), Wire(WireForm.Fixed)]
public readonly partial record struct ConsumableGameInput(InventorySlotType SlotType, int Tick, StickAim Stick, short UseDelay) : IInventorySlotGameInput<ConsumableGameInput>
{
    public Vector2 AimDir => Stick.Direction;

    public static int GetExecutionTick(ConsumableGameInput input, int now) => now + input.UseDelay;

    public static ConsumableGameInput Believe(ConsumableGameInput input, int now, int wait) => input with { UseDelay = GameInput.BelieveDelay(input.UseDelay, 0) };

    /// <summary>Takes the system for the consumable's subcategory.</summary>
    public static GameInputSystem? TakeSystem(ConsumableGameInput input, GameInputSystemReserve reserve, GameInventoryController inventory) =>
        inventory.GetSkillInSlot(input.SlotType) is { } skill ? reserve.Take(Classes.With<ConsumesAttribute>().Find(skill.SubCategory)) : null;
}

/// <summary>The player uses a med-kit.</summary>
[Input(InputType.Heal, IsRelayed = false), Wire(WireForm.Fixed)]
public readonly partial record struct HealGameInput(InventorySlotType SlotType, int Tick) : IInventorySlotGameInput<HealGameInput>;

/// <summary>The player buys a med-kit.</summary>
[Input(InputType.MedKitPurchase, IsRelayed = false), Wire(WireForm.Fixed)]
public readonly partial record struct MedKitPurchaseInput(InventorySlotType SlotType, int Tick) : IInventorySlotGameInput<MedKitPurchaseInput>;

/// <summary>The player buys the offered consumable.</summary>
[Input(InputType.ConsumablePurchase, IsRelayed = false), Wire(WireForm.Fixed)]
public readonly partial record struct ConsumablePurchaseInput(InventorySlotType SlotType, int Tick) : IInventorySlotGameInput<ConsumablePurchaseInput>;
