namespace Game.Match.Weapons;

/// <summary>The way of a thrown thing that touches down before it arrives and hops on, each time lower.</summary>
/// <param name="Hop">How often it has touched down.</param>
/// <param name="Height">How high it is, beside a throw that took the whole way at once.</param>
internal readonly record struct HoppingWay(int Hop, float Height)
{
    /// <summary>The shares of the way at which it touches down.</summary>
    private static readonly float[] BounceRatios = [0.6f, 0.8f, 0.9f];

    /// <param name="progress">The share of the way that lies behind it.</param>
    public static HoppingWay At(float progress)
    {
        var hop = BounceRatios.Count(ratio => ratio <= progress);
        var (start, end) = (GetStart(hop), GetStart(hop + 1));
        var share = Math.Clamp((progress - start) / (end - start), 0, 1);
        return new HoppingWay(hop, 4 * share * (1 - share) * (end - start));
    }

    /// <summary>The share of the way at which a hop begins.</summary>
    public static float GetStart(int hop) => hop == 0 ? 0 : hop > BounceRatios.Length ? 1 : BounceRatios[hop - 1];
}
