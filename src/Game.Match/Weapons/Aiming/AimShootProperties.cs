using Game.Match.Inventory;

namespace Game.Match.Weapons;

/// <summary>The timing of a burst.</summary>
/// <param name="TicksDuration">Ticks from the first shot to the last.</param>
/// <param name="TicksStartDelay">Ticks before the first shot.</param>
/// <param name="TicksPerShot">Ticks between two shots.</param>
/// <param name="SlotType">The weapon's slot.</param>
public readonly record struct AimShootProperties(short TicksDuration, short TicksStartDelay, short TicksPerShot, InventorySlotType SlotType);
