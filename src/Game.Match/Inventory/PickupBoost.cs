namespace Game.Match.Inventory;

/// <summary>Changes the time of pick-ups as whoever adds it wishes.</summary>
/// <remarks>An inventory that has already started finds it after <see cref="GameInventoryController.RefreshPickupBoostObservers"/>.</remarks>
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
