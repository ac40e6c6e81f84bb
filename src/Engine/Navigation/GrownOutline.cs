/*
 * Moves the edges of a convex outline outwards and joins them around the corners. Grow gives Turn
 * each corner with the normals of its two edges, and Turn halves the angle until one point
 * suffices. Corners must run counter-clockwise, and neighbours must differ.
 */
using System.Numerics;
using Engine.Physics;

namespace Engine.Navigation;

/// <summary>Widens a convex outline by a distance, with a few straight pieces around each corner.</summary>
internal static class GrownOutline
{
    /// <summary>How much farther than requested a corner may reach, in world units.</summary>
    private const float MostCornerExcess = 0.05f;

    public static Vector2[] Grow(ReadOnlySpan<Vector2> corners, float by)
    {
        if (by <= 0 && corners.Length > 2)
            return [.. corners];

        var grown = new List<Vector2>();
        if (corners.Length == 1)
        {
            Vector2[] sides = [Vector2.UnitX, Vector2.UnitY, -Vector2.UnitX, -Vector2.UnitY];
            for (var i = 0; i < 4; i++)
                Turn(grown, corners[0], sides[i], sides[(i + 1) % 4], by);

            return [.. grown];
        }

        for (var i = 0; i < corners.Length; i++)
        {
            var before = corners[(i + corners.Length - 1) % corners.Length];
            var after = corners[(i + 1) % corners.Length];
            Turn(grown, corners[i], Outward(before, corners[i]), Outward(corners[i], after), by);
        }

        return [.. grown];
    }

    private static void Turn(List<Vector2> outline, Vector2 corner, Vector2 from, Vector2 to, float by)
    {
        var cosine = Exact.Dot(from, to);
        // One point would lie by / cos(half the angle) from the corner. With by = 0.5, a right
        // angle gives 0.707, which is 0.207 too far, so it splits; 45 degrees exceeds by only
        // 0.041.
        if (by / MathF.Sqrt(MathF.Max(0, 1 + cosine) / 2) - by <= MostCornerExcess)
        {
            outline.Add(corner + (from + to) * (by / (1 + cosine)));
            return;
        }

        // Opposite normals, as in a two-corner outline, cancel out, so a quarter turn supplies the
        // middle direction.
        var half = cosine > -0.999f ? (from + to) / Exact.Length(from + to) : new Vector2(-from.Y, from.X);
        Turn(outline, corner, from, half, by);
        Turn(outline, corner, half, to, by);
    }

    private static Vector2 Outward(Vector2 start, Vector2 end)
    {
        var edge = end - start;
        return new Vector2(edge.Y, -edge.X) / Exact.Length(edge);
    }
}
