namespace Engine;

/// <summary>Random numbers between two limits.</summary>
public static class RandomRanges
{
    /// <summary>A random integer from the lower limit up to, but not including, the upper one.</summary>
    public static int Between(this RandomSource source, int low, int high) => high <= low ? low : low + source.Next(checked(high - low));

    /// <summary>A random number between two limits, both included.</summary>
    public static float Between(this RandomSource source, float low, float high)
    {
        const int steps = 1 << 24;
        var share = source.Next(steps + 1) / (float)steps;
        return low * (1 - share) + high * share;
    }
}
