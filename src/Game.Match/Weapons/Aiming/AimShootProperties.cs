using Game.Match.Inventory;

namespace Game.Match.Weapons;

/// <summary>The timing of a burst.</summary>
/// <param name="TicksDuration">From the first shot to the last.</param>
/// <param name="TicksStartDelay">Before the first shot.</param>
/// <param name="TicksPerShot">From one shot to the next.</param>
/// <param name="SlotType">The weapon's slot.</param>
public readonly record struct AimShootProperties(short TicksDuration, short TicksStartDelay, short TicksPerShot, InventorySlotType SlotType);
