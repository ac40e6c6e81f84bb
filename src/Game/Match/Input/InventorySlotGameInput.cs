using Game.Match.Characters;

namespace Game.Match.Input;

/// <summary>What a player does with a slot of the inventory.</summary>
public abstract record InventorySlotGameInput(InventorySlotType SlotType);
