namespace Game.Match.Weapons;

/// <summary>The path of a thrown object that bounces before it arrives, each time lower.</summary>
/// <param name="Hop">The number of bounces so far.</param>
/// <param name="Height">The height, as a share of that of a throw without bounces.</param>
internal readonly record struct HoppingWay(int Hop, float Height)
{
    /// <summary>The shares of the path at which the object bounces.</summary>
    private static readonly float[] BounceRatios = [0.6f, 0.8f, 0.9f];

    /// <param name="progress">The share of the path that lies behind the object.</param>
    public static HoppingWay At(float progress)
    {
        var hop = BounceRatios.Count(ratio => ratio <= progress);
        var (start, end) = (GetStart(hop), GetStart(hop + 1));
        var share = Math.Clamp((progress - start) / (end - start), 0, 1);
        return new HoppingWay(hop, 4 * share * (1 - share) * (end - start));
    }

    /// <summary>The share of the path at which a hop begins.</summary>
    public static float GetStart(int hop) => hop == 0 ? 0 : hop > BounceRatios.Length ? 1 : BounceRatios[hop - 1];
}
