/*
 * Combines shapes into one signed distance, negative inside the body, by passing them in order
 * through Join. Bodies are added and cuts subtracted with a smooth transition, while paint and
 * parts leave the distance alone. Regions follows the same path and notes on the way how deep the
 * point lies in each shape's colour. The order of the shapes therefore affects both form and
 * colour.
 */
using System.Numerics;

namespace Engine.Sculpting;

/// <summary>The smooth body of a sculpture as a signed distance field (SDF), with the edges of its colours.</summary>
internal static class SurfaceField
{
    /// <summary>
    /// Stands for a body that is still empty. A cut that comes before the first body leaves it
    /// unchanged.
    /// </summary>
    private const float Nowhere = 1e6f;

    public static float Distance(IReadOnlyList<Shape> shapes, Vector3 point)
    {
        var distance = Nowhere;
        for (var i = 0; i < shapes.Count; i++)
            distance = Join(distance, shapes[i], shapes[i].Role is ShapeRole.Body or ShapeRole.Cut ? shapes[i].Distance(point) : 0);

        return distance;
    }

    public static float Distance(ReadOnlySpan<Shape> shapes, Vector3 point)
    {
        var distance = Nowhere;
        foreach (var shape in shapes)
            distance = Join(distance, shape, shape.Distance(point));

        return distance;
    }

    /// <summary>For each shape, the depth of a point inside the region that it colours; negative outside.</summary>
    public static void Regions(ReadOnlySpan<Shape> shapes, Vector3 point, Span<float> depths)
    {
        var distance = Nowhere;
        for (var i = 0; i < shapes.Length; i++)
        {
            var own = shapes[i].Distance(point);
            // Measured before the shape is joined, against the body so far. For a body, distance
            // 0.3 and own 0.1 give 0.1: the new shape is nearer and owns the point. The depth is
            // zero where both are equal, which is the colour border.
            depths[i] = shapes[i].Role switch
            {
                ShapeRole.Body => (distance - own) / 2,
                ShapeRole.Cut => (-own - distance) / 2,
                _ => -own,
            };
            distance = Join(distance, shapes[i], own);
        }
    }

    private static float Join(float distance, Shape shape, float own)
    {
        switch (shape.Role)
        {
            case ShapeRole.Body when distance >= Nowhere:
                return own;
            case ShapeRole.Body:
                return SmoothMin(distance, own, shape.Blend);
            case ShapeRole.Cut:
                // Subtraction is the larger of distance and -own, written as a negated minimum so
                // that it shares the blending.
                return -SmoothMin(-distance, own, shape.Blend);
            default:
                return distance;
        }
    }

    private static float SmoothMin(float a, float b, float width)
    {
        if (width <= 0)
            return MathF.Min(a, b);

        // Falls from 1 where both distances are equal to 0 where they differ by the width or more.
        // With a = b = 0.1 and width 0.05, the result is 0.1 - 0.0125 = 0.0875.
        var near = MathF.Max(width - MathF.Abs(a - b), 0) / width;
        return MathF.Min(a, b) - near * near * width / 4;
    }
}
