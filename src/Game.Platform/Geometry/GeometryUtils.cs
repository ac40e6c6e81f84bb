using System.Numerics;

namespace Game.Platform.Geometry;

/// <summary>Areas, distances and containment on the ground plane.</summary>
public static partial class GeometryUtils
{
    private const float PathStep = 6;
    private const float InsideTolerance = 0.001f;

    /// <summary>Creates the dots of a path along its corners, about 6 units apart. The first corner is not included.</summary>
    public static Vector2[]? CreatePathWithCorners(IReadOnlyList<Vector2>? corners)
    {
        if (corners is null)
            return null;

        List<Vector2> points = [];
        for (var i = 1; i < corners.Count; i++)
        {
            var (from, to) = (corners[i - 1], corners[i]);
            var distance = Vector2.Distance(from, to);
            if (distance < PathStep)
                continue;

            var between = (int)(distance / PathStep);
            var step = (to - from) / distance * (distance / (between + 1));
            for (var j = 1; j <= between; j++)
                points.Add(from + step * j);

            points.Add(to);
        }

        return [.. points];
    }

    public static float TriangleArea(Vector2 p1, Vector2 p2, Vector2 p3)
    {
        // The products of whole coordinates would be too large for small areas far from the origin.
        var (a, b) = (p2 - p1, p3 - p1);
        return MathF.Abs(a.X * b.Y - a.Y * b.X) * 0.5f;
    }

    /// <summary>The area of a convex polygon.</summary>
    public static float PolygonArea(IReadOnlyList<Vector2> polygon)
    {
        var area = 0f;
        for (var i = 1; i < polygon.Count - 1; i++)
            area += TriangleArea(polygon[0], polygon[i], polygon[i + 1]);

        return area;
    }

    public static float MinDistancePointToLineSegment(Vector2 p, Vector2 v1, Vector2 v2, out Vector2 closestPoint)
    {
        var direction = v2 - v1;
        var length = direction.LengthSquared();
        var along = length > 0 ? Math.Clamp(Vector2.Dot(p - v1, direction) / length, 0, 1) : 0;
        closestPoint = v1 + along * direction;
        return Vector2.Distance(p, closestPoint);
    }

    /// <summary>True inside, on an edge and on a corner.</summary>
    public static bool CheckPointInsideConvexPolygon(Vector2 point, IReadOnlyList<Vector2> polygon)
    {
        var area = 0f;
        for (var i = 0; i < polygon.Count; i++)
            area += TriangleArea(point, polygon[i], polygon[(i + 1) % polygon.Count]);

        return MathF.Abs(area - PolygonArea(polygon)) < InsideTolerance;
    }

    public static bool CheckCircleConvexPolygonIntersection(Vector2 center, float radius, IReadOnlyList<Vector2> polygon)
    {
        if (CheckPointInsideConvexPolygon(center, polygon))
            return true;

        for (var i = 0; i < polygon.Count; i++)
        {
            if (radius >= MinDistancePointToLineSegment(center, polygon[i], polygon[(i + 1) % polygon.Count], out _))
                return true;
        }

        return false;
    }
}
