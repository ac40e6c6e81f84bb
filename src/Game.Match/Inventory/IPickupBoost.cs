namespace Game.Match.Inventory;

/// <summary>A component that changes how many ticks its owner takes to pick something up.</summary>
public interface IPickupBoost
{
    int BoostPickupWeaponSpeed(int ticks) => ticks;

    int BoostPickupConsumableSpeed(int ticks) => ticks;

    /// <summary>For what a player's action brought to the ground.</summary>
    int BoostPickupDroppedWeaponSpeed(int ticks, DropOrigin dropOrigin, uint dropOriginNetId) => ticks;

    /// <inheritdoc cref="BoostPickupDroppedWeaponSpeed"/>
    int BoostPickupDroppedConsumableSpeed(int ticks, DropOrigin dropOrigin, uint dropOriginNetId) => ticks;
}
