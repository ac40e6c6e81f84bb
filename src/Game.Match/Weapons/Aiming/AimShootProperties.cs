using Game.Match.Inventory;
using Game.Match.Skills;

namespace Game.Match.Weapons;

/// <summary>The timing of a burst.</summary>
/// <param name="TicksDuration">Ticks from the first shot to the last.</param>
/// <param name="TicksStartDelay">Ticks before the first shot.</param>
/// <param name="TicksPerShot">Ticks between two shots.</param>
/// <param name="SlotType">The weapon's slot.</param>
public readonly record struct AimShootProperties(short TicksDuration, short TicksStartDelay, short TicksPerShot, InventorySlotType SlotType)
{
    private const float TicksPerMillisecond = 0.02f;

    public int Shots => TicksPerShot > 0 ? TicksDuration / TicksPerShot : 0;

    /// <summary>Returns the timing of a weapon with these values.</summary>
    public static AimShootProperties Of(NetworkData weapon, InventorySlotType slot) => new(
        (short)MathF.Ceiling(weapon.Get<short>(NetworkDataType.Duration) * TicksPerMillisecond),
        (short)MathF.Round(weapon.Get<short>(NetworkDataType.StartDelay) * TicksPerMillisecond),
        (short)MathF.Ceiling(weapon.Get<short>(NetworkDataType.BulletPerMilli) * TicksPerMillisecond),
        slot);
}
