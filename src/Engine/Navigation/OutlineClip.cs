/*
 * Clips an outline against the four sides of a rectangle in turn, each cut working on the corners
 * that the previous one left; an outline wholly beyond one side ends up empty.
 */
using System.Numerics;

namespace Engine.Navigation;

/// <summary>Cuts outlines off at the edge of the ground.</summary>
internal static class OutlineClip
{
    public static List<Vector2> ToRectangle(Vector2[] outline, Vector2 min, Vector2 max)
    {
        List<Vector2> rest = [.. outline];
        rest = Cut(rest, Vector2.UnitX, min.X);
        // Negating both direction and limit turns x <= max.X into the >= test that Cut makes.
        rest = Cut(rest, -Vector2.UnitX, -max.X);
        rest = Cut(rest, Vector2.UnitY, min.Y);
        return Cut(rest, -Vector2.UnitY, -max.Y);
    }

    /// <summary>Keeps the part of an outline on the inner side of a line.</summary>
    private static List<Vector2> Cut(List<Vector2> outline, Vector2 inward, float limit)
    {
        if (outline.TrueForAll(corner => Vector2.Dot(corner, inward) >= limit))
            return outline;

        var kept = new List<Vector2>(outline.Count + 2);
        for (var i = 0; i < outline.Count; i++)
        {
            var (here, next) = (outline[i], outline[(i + 1) % outline.Count]);
            var (room, nextRoom) = (Vector2.Dot(here, inward) - limit, Vector2.Dot(next, inward) - limit);
            if (room >= 0)
                kept.Add(here);

            // The two distances lie on different sides of zero, so the divisor cannot be zero: 2
            // and -6 place the new corner 2 / 8 = 0.25 of the way.
            if (room >= 0 != nextRoom >= 0)
                kept.Add(here + (next - here) * (room / (room - nextRoom)));
        }

        return kept;
    }
}
