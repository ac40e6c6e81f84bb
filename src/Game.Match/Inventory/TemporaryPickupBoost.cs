namespace Game.Match.Inventory;

/// <summary>Lets a player pick things up faster for a while.</summary>
/// <param name="Id">Tells the boosts of a match apart.</param>
/// <param name="WeaponBoost">The share of the time that weapons are spared.</param>
/// <param name="ConsumableBoost">The same for everything else.</param>
/// <param name="EndTick">The first tick without the boost; -1 for no end.</param>
public sealed record TemporaryPickupBoost(int Id, float WeaponBoost, float ConsumableBoost, int EndTick)
{
    public bool Expired(int tick) => EndTick != -1 && tick >= EndTick;

    public int ApplyWeaponBoost(int ticks) => PickupTime.Shorten(ticks, WeaponBoost);

    public int ApplyConsumableBoost(int ticks) => PickupTime.Shorten(ticks, ConsumableBoost);
}
