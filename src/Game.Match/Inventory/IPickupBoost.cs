namespace Game.Match.Inventory;

/// <summary>A component that changes the ticks that its owner needs to pick something up.</summary>
public interface IPickupBoost
{
    int BoostPickupWeaponSpeed(int ticks) => ticks;

    int BoostPickupConsumableSpeed(int ticks) => ticks;

    /// <summary>Changes the ticks for a droppable that a player's action brought to the ground.</summary>
    int BoostPickupDroppedWeaponSpeed(int ticks, DropOrigin dropOrigin, uint dropOriginNetId) => ticks;

    /// <inheritdoc cref="BoostPickupDroppedWeaponSpeed"/>
    int BoostPickupDroppedConsumableSpeed(int ticks, DropOrigin dropOrigin, uint dropOriginNetId) => ticks;
}
