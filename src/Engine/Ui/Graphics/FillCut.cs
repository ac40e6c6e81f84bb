/*
 * Trims the quads already in a mesh, so that a partly filled image shows only its filled share.
 * Apply copies the vertices out, empties the mesh and refills it quad by quad. Horizontal and
 * vertical fills cut each quad along one straight line, other methods between two rays from the
 * centre for each quarter turn. Both ways end in AddPolygon, which turns the remaining outline
 * back into quads.
 */
using System.Numerics;
using Engine.Rendering;

namespace Engine.Ui;

/// <summary>Cuts finished quads to the part that a fill amount shows.</summary>
internal static class FillCut
{
    public static void Apply(QuadMesh mesh, Rect rect, FillMethod method, float amount, bool backwards)
    {
        var count = mesh.VertexCount;
        // The copy is needed because the same mesh is cleared and refilled below. A rented array
        // can be longer than asked for, so the loop stops at count.
        var source = System.Buffers.ArrayPool<MeshVertex>.Shared.Rent(Math.Max(4, count));
        mesh.Vertices.CopyTo(source);
        mesh.Clear();
        // An amount of zero or less leaves the mesh empty.
        for (var i = 0; i < count && amount > 0; i += 4)
        {
            var quad = source.AsSpan(i, 4);
            switch (method)
            {
                case FillMethod.Horizontal:
                    AddHalf(mesh, quad, backwards ? Vector2.UnitX : -Vector2.UnitX, rect.X + rect.Width * (backwards ? 1 - amount : amount));
                    break;
                case FillMethod.Vertical:
                    AddHalf(mesh, quad, backwards ? Vector2.UnitY : -Vector2.UnitY, rect.Y + rect.Height * (backwards ? 1 - amount : amount));
                    break;
                default:
                    AddRound(mesh, quad, rect.Center, amount, backwards ? -1 : 1);
                    break;
            }
        }

        System.Buffers.ArrayPool<MeshVertex>.Shared.Return(source);
    }

    private static void AddHalf(QuadMesh mesh, ReadOnlySpan<MeshVertex> quad, Vector2 direction, float edge)
    {
        Span<MeshVertex> part = stackalloc MeshVertex[8];
        // The direction is a unit vector along one axis, so the sum is just its sign. An edge at x
        // = 35 with direction -X gives -35, which keeps x up to 35.
        AddPolygon(mesh, part[..QuadClipper.Cut(quad, 4, part, direction, edge * (direction.X + direction.Y))]);
    }

    /// <summary>Cuts a radial fill in quarters, because within a quarter the filled part is always convex.</summary>
    private static void AddRound(QuadMesh mesh, ReadOnlySpan<MeshVertex> quad, Vector2 center, float amount, float turn)
    {
        Span<MeshVertex> first = stackalloc MeshVertex[12];
        Span<MeshVertex> second = stackalloc MeshVertex[12];
        for (var quarter = 0; quarter < 4 && amount * 4 > quarter; quarter++)
        {
            var start = Direction(quarter / 4f, turn);
            // The last quarter ends at the amount: 0.3 gives one full quarter, then a slice from
            // 0.25 to 0.3.
            var end = Direction(MathF.Min((quarter + 1) / 4f, amount), turn);
            // In the direction of the fill, the filled part lies to the right of its first edge and to the left of its last one.
            var fromStart = new Vector2(start.Y, -start.X) * turn;
            var toEnd = new Vector2(-end.Y, end.X) * turn;
            var count = QuadClipper.Cut(quad, 4, first, fromStart, Vector2.Dot(fromStart, center));
            count = QuadClipper.Cut(first, count, second, toEnd, Vector2.Dot(toEnd, center));
            AddPolygon(mesh, second[..count]);
        }
    }

    /// <summary>
    /// Part 0 points up; 0.25 points right for turn 1 and left for turn -1.
    /// </summary>
    private static Vector2 Direction(float part, float turn)
    {
        var (sine, cosine) = MathF.SinCos(part * MathF.Tau);
        return new Vector2(sine * turn, cosine);
    }

    private static void AddPolygon(QuadMesh mesh, ReadOnlySpan<MeshVertex> polygon)
    {
        // Fans out from the first vertex, two triangles per quad. Five vertices give 0-1-2-3 and
        // 0-3-4-4, whose repeated corner makes a triangle; fewer than three give nothing.
        for (var i = 1; i + 1 < polygon.Length; i += 2)
        {
            var quad = mesh.Add();
            quad[0] = polygon[0];
            quad[1] = polygon[i];
            quad[2] = polygon[i + 1];
            quad[3] = polygon[Math.Min(i + 2, polygon.Length - 1)];
        }
    }
}
