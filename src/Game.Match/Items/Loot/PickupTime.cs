namespace Game.Match.Items;

/// <summary>Shortens the time that it takes to pick something up.</summary>
internal static class PickupTime
{
    public static int Shorten(int ticks, float share) => Math.Max(0, ticks - (int)MathF.Ceiling(ticks * share));
}
