namespace Game.Match.Inventory;

/// <summary>Lets a player pick things up faster for a while.</summary>
/// <param name="Id">The id of the boost, unique in the match.</param>
/// <param name="WeaponBoost">The share by which the time for weapons is shortened.</param>
/// <param name="ConsumableBoost">The share by which the time for other skills is shortened.</param>
/// <param name="EndTick">The first tick without the boost; -1 for no end.</param>
public sealed record TemporaryPickupBoost(int Id, float WeaponBoost, float ConsumableBoost, int EndTick)
{
    public bool Expired(int tick) => EndTick != -1 && tick >= EndTick;

    public int ApplyWeaponBoost(int ticks) => PickupTime.Shorten(ticks, WeaponBoost);

    public int ApplyConsumableBoost(int ticks) => PickupTime.Shorten(ticks, ConsumableBoost);
}
