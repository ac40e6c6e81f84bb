using System.Numerics;

namespace Game.Platform.Geometry;

/// <summary>Random ranges without their upper limit, and comparisons with a tolerance.</summary>
public static class MathExtensions
{
    private const float DefaultEpsilon = 0.000001f;

    /// <summary>A number in [min, max).</summary>
    public static float Range(this RandomSource random, float min, float max) =>
        (float)(random.NextDouble() * (max - min) + min);

    /// <summary>A whole number in [min, max), cut towards zero.</summary>
    public static int Range(this RandomSource random, int min, int max) =>
        (int)(random.NextDouble() * ((double)max - min) + min);

    public static float NextFloat(this RandomSource random) => (float)random.NextDouble();

    public static bool IsZero(this float a, float epsilon = DefaultEpsilon) => MathF.Abs(a) < epsilon;

    public static bool EqualsTo(this float a, float b = 0, float epsilon = DefaultEpsilon) => MathF.Abs(a - b) < epsilon;

    public static bool GreaterThan(this float a, float b = 0, float epsilon = DefaultEpsilon) => a > b + epsilon;

    public static bool GreaterEqualThan(this float a, float b = 0, float epsilon = DefaultEpsilon) => a > b - epsilon;

    public static bool LessThan(this float a, float b = 0, float epsilon = DefaultEpsilon) => a < b - epsilon;

    public static bool LessEqualThan(this float a, float b = 0, float epsilon = DefaultEpsilon) => a < b + epsilon;

    /// <summary>True when neither coordinate differs by more than allowed.</summary>
    public static bool IsSamePosition(this Vector2 a, Vector2 b, float allowedDifference) =>
        MathF.Abs(a.X - b.X) <= allowedDifference && MathF.Abs(a.Y - b.Y) <= allowedDifference;
}
