namespace Game.Match.Inventory;

internal static class PickupTime
{
    /// <summary>Shortens a number of ticks by a share. The reduction is rounded up to whole ticks.</summary>
    public static int Shorten(int ticks, float share) => Math.Max(0, ticks - (int)MathF.Ceiling(ticks * share));
}
