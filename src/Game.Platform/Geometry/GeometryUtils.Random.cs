using System.Numerics;

namespace Game.Platform.Geometry;

public static partial class GeometryUtils
{
    private const float FullTurn = 6.2831854820251465f;
    private const float DegreesToRadians = 3.1415927f / 180;

    /// <summary>Rotates the direction randomly, by up to half of <paramref name="angleSize"/> degrees to either side.</summary>
    public static Vector2 RandomAngle(float angleSize, Vector2 direction, RandomSource random)
    {
        var (sin, cos) = MathF.SinCos(random.Range(-angleSize, angleSize) * DegreesToRadians * 0.5f);
        return new Vector2(direction.X * cos - direction.Y * sin, direction.X * sin + direction.Y * cos);
    }

    /// <summary>A uniformly distributed random point in a circle.</summary>
    public static Vector2 RandomPointInCircle(Vector2 center, float radius, RandomSource random)
    {
        var angle = random.NextFloat() * FullTurn;
        return center + Polar(angle, MathF.Sqrt(random.NextFloat()) * radius);
    }

    /// <summary>A random point in a sector of a circle, whose angles are in radians; on its arc if the radius is not random.</summary>
    public static Vector2 RandomPointInSemiCircle(
        Vector2 center, float radius, RandomSource random, float startAngle, float endAngle, bool isRadiusRandom = true)
    {
        var angle = random.Range(startAngle, endAngle);
        return center + Polar(angle, isRadiusRandom ? MathF.Sqrt(random.NextFloat()) * radius : radius);
    }

    private static Vector2 Polar(float angle, float radius)
    {
        var (sin, cos) = MathF.SinCos(angle);
        return new Vector2(cos * radius, sin * radius);
    }
}
