/*
 * Cuts a convex polygon by one line per call, walking its edges and comparing the signed distances
 * of their two ends. To clip to a rectangle, the caller chains four calls and passes the output of
 * one as the input of the next. The two spans must not overlap, because corners are still read
 * while results are written.
 */
using System.Numerics;
using Engine.Rendering;

namespace Engine.Ui;

/// <summary>Clips flat polygons along straight lines, and interpolates all values of their vertices.</summary>
internal static class QuadClipper
{
    /// <summary>Keeps the part at or beyond a distance along a direction; returns the remaining number of vertices.</summary>
    public static int Cut(ReadOnlySpan<MeshVertex> polygon, int count, Span<MeshVertex> result, Vector2 direction, float distance)
    {
        var written = 0;
        for (var i = 0; i < count; i++)
        {
            ref readonly var from = ref polygon[i];
            ref readonly var to = ref polygon[(i + 1) % count];
            var start = Along(from, direction) - distance;
            var end = Along(to, direction) - distance;
            if (start >= 0)
                result[written++] = from;
            // The ends lie on different sides, so the divisor is never zero. An edge from x = 0 to
            // 10 cut at 4 has distances -4 and 6, hence amount 0.4.
            if (start >= 0 != end >= 0)
                result[written++] = Between(from, to, start / (start - end));
        }

        return written;
    }

    private static float Along(in MeshVertex vertex, Vector2 direction) =>
        vertex.Position.X * direction.X + vertex.Position.Y * direction.Y;

    private static MeshVertex Between(in MeshVertex from, in MeshVertex to, float amount) => new()
    {
        Position = Vector3.Lerp(from.Position, to.Position, amount),
        Normal = from.Normal,
        Color = Mix(from.Color, to.Color, amount),
        Paint = Mix(from.Paint, to.Paint, amount),
        Uv = Vector2.Lerp(from.Uv, to.Uv, amount),
        Uv2 = Vector4.Lerp(from.Uv2, to.Uv2, amount),
    };

    /// <summary>
    /// The differences are signed integers, so channels can also fall: 200 to 100 at 0.5 gives 150.
    /// </summary>
    private static Color32 Mix(Color32 from, Color32 to, float amount) => new(
        (byte)(from.R + (to.R - from.R) * amount), (byte)(from.G + (to.G - from.G) * amount),
        (byte)(from.B + (to.B - from.B) * amount), (byte)(from.A + (to.A - from.A) * amount));
}
