namespace Game.Match.Inventory;

internal static class PickupTime
{
    /// <summary>Takes away a share of some ticks, rounded up to whole ones.</summary>
    public static int Shorten(int ticks, float share) => Math.Max(0, ticks - (int)MathF.Ceiling(ticks * share));
}
