/*
 * Measures the range of values that a curve reaches, including the stretches between keys, where
 * the slopes can carry it beyond both keys. Bounds starts from the first key and widens the range
 * piece by piece. GetMax and GetMin each compute the full range again.
 */
namespace Game.Match.Effects;

/// <summary>Finds the minimum and maximum of a curve.</summary>
public static class AnimationCurveExtensions
{
    public static float GetMax(this AnimationCurve curve) => Bounds(curve).Max;

    public static float GetMin(this AnimationCurve curve) => Bounds(curve).Min;

    private static (float Min, float Max) Bounds(AnimationCurve curve)
    {
        var keys = curve.Keys;
        // A curve without keys counts as 0 for both bounds.
        if (keys.Length == 0)
            return default;

        var bounds = (Min: keys[0].Value, Max: keys[0].Value);
        for (var i = 1; i < keys.Length; i++)
        {
            Include(keys[i].Value);
            var (from, to) = (keys[i - 1], keys[i]);
            // An infinite slope gives no usable cubic, so only the two keys count.
            if (float.IsInfinity(from.OutSlope) || float.IsInfinity(to.InSlope))
                continue;

            // The extremes between two keys are where the derivative of the cubic piece, a t² + b t + c, is zero.
            var length = to.Time - from.Time;
            // Slopes are scaled to a piece of length 1. Two keys at value 0, one second apart,
            // with slopes 1 and -1 give a = 0, b = -2, c = 1, and an extreme at 0.5.
            var (leaving, arriving, rise) = (from.OutSlope * length, to.InSlope * length, to.Value - from.Value);
            var (a, b, c) = (3 * (leaving + arriving) - 6 * rise, 6 * rise - 4 * leaving - 2 * arriving, leaving);
            var root = b * b - 4 * a * c;
            // Without a square term the derivative has one root at most. If b is zero too, the 0
            // passed on is ignored by IncludeAt.
            if (MathF.Abs(a) < 1e-6f)
                IncludeAt(b == 0 ? 0 : -c / b);
            else if (root >= 0)
            {
                IncludeAt((-b + MathF.Sqrt(root)) / (2 * a));
                IncludeAt((-b - MathF.Sqrt(root)) / (2 * a));
            }

            void IncludeAt(float part)
            {
                if (part is > 0 and < 1)
                    Include(curve.Evaluate(from.Time + part * length));
            }
        }

        return bounds;

        void Include(float value) => bounds = (MathF.Min(bounds.Min, value), MathF.Max(bounds.Max, value));
    }
}
