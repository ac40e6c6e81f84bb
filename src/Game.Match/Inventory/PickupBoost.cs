namespace Game.Match.Inventory;

/// <summary>Changes the pick-up times of its object by the functions that the caller sets.</summary>
/// <remarks>After adding it to a running inventory, call <see cref="GameInventoryController.RefreshPickupBoostObservers"/>.</remarks>
public sealed class PickupBoost : Behaviour, IPickupBoost
{
    private Func<int, int>? _pickupWeaponSpeedFn;
    private Func<int, int>? _pickupConsumableSpeedFn;

    public void Setup(Func<int, int>? pickupWeaponSpeedFn, Func<int, int>? pickupConsumableSpeedFn)
    {
        _pickupWeaponSpeedFn = pickupWeaponSpeedFn;
        _pickupConsumableSpeedFn = pickupConsumableSpeedFn;
    }

    public int BoostPickupWeaponSpeed(int ticks) => _pickupWeaponSpeedFn?.Invoke(ticks) ?? ticks;

    public int BoostPickupConsumableSpeed(int ticks) => _pickupConsumableSpeedFn?.Invoke(ticks) ?? ticks;
}
