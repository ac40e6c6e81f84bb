using System.Numerics;

namespace Game.Platform.Geometry;

public static partial class GeometryUtils
{
    private const float FullTurn = 6.2831854820251465f;
    private const float DegreesToRadians = 3.1415927f / 180;

    /// <summary>The direction, turned by up to half of <paramref name="angleSize"/> degrees to either side.</summary>
    public static Vector2 RandomAngle(float angleSize, Vector2 direction, RandomSource random)
    {
        var (sin, cos) = MathF.SinCos(random.Range(-angleSize, angleSize) * DegreesToRadians * 0.5f);
        return new Vector2(direction.X * cos - direction.Y * sin, direction.X * sin + direction.Y * cos);
    }

    /// <summary>A point drawn uniformly from a disc.</summary>
    public static Vector2 RandomPointInCircle(Vector2 center, float radius, RandomSource random)
    {
        var angle = random.NextFloat() * FullTurn;
        return center + Polar(angle, MathF.Sqrt(random.NextFloat()) * radius);
    }

    /// <summary>A point of a disc's sector, given in radians, or of its arc when the radius is not random.</summary>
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
