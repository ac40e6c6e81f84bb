using System.Numerics;

namespace Engine.Physics;

/// <summary>Triangles in world space, searchable by region and by ray.</summary>
internal sealed class MeshShape
{
    private BoundsTree _tree = new();

    /// <summary>Three corners a triangle.</summary>
    public Vector3[] Corners { get; private set; } = [];

    /// <summary>The triangles stand for everything inside their hull, not for a thin surface.</summary>
    public bool IsSolid { get; private set; }

    public Aabb Box { get; private set; }
    public Vector3 Center => Box.Center;
    public int TriangleCount => Corners.Length / 3;

    public void Place(in Matrix4x4 toWorld, ReadOnlySpan<Vector3> vertices, ReadOnlySpan<int> triangles, bool isSolid)
    {
        var count = triangles.Length / 3 * 3;
        if (Corners.Length != count)
            Corners = new Vector3[count];

        IsSolid = isSolid;
        _tree = new BoundsTree();
        for (var i = 0; i < count; i++)
            Corners[i] = Vector3.Transform(vertices[triangles[i]], toWorld);

        Box = count == 0 ? new Aabb(toWorld.Translation, toWorld.Translation) : BoxOf(0);
        for (var i = 0; i < TriangleCount; i++)
        {
            var box = BoxOf(i);
            Box = Box.With(box);
            _tree.Add(box, i);
        }
    }

    public void Search<T>(in Aabb region, ref T visitor) where T : struct, ITreeVisitor, allows ref struct =>
        _tree.Search(region, ref visitor);

    public void Search<T>(Vector3 origin, Vector3 direction, float distance, Vector3 margin, ref T visitor)
        where T : struct, ITreeVisitor, allows ref struct =>
        _tree.Search(origin, direction, distance, margin, ref visitor);

    public Vector3 Nearest(Vector3 point)
    {
        if (IsSolid && ShapeTests.Overlap(RoundedBox.Ball(point, 0.0001f), this))
            return point;

        var best = Center;
        var bestDistance = float.MaxValue;
        for (var i = 0; i < Corners.Length; i += 3)
        {
            var candidate = NearestOnTriangle(point, Corners[i], Corners[i + 1], Corners[i + 2]);
            var offset = candidate - point;
            var distance = Exact.Dot(offset, offset);
            if (distance >= bestDistance)
                continue;

            bestDistance = distance;
            best = candidate;
        }

        return best;
    }

    public static Vector3 NearestOnTriangle(Vector3 point, Vector3 a, Vector3 b, Vector3 c)
    {
        var (ab, ac, ap) = (b - a, c - a, point - a);
        var (d1, d2) = (Exact.Dot(ab, ap), Exact.Dot(ac, ap));
        if (d1 <= 0 && d2 <= 0)
            return a;

        var bp = point - b;
        var (d3, d4) = (Exact.Dot(ab, bp), Exact.Dot(ac, bp));
        if (d3 >= 0 && d4 <= d3)
            return b;

        var vc = d1 * d4 - d3 * d2;
        if (vc <= 0 && d1 >= 0 && d3 <= 0)
            return a + ab * (d1 / (d1 - d3));

        var cp = point - c;
        var (d5, d6) = (Exact.Dot(ab, cp), Exact.Dot(ac, cp));
        if (d6 >= 0 && d5 <= d6)
            return c;

        var vb = d5 * d2 - d1 * d6;
        if (vb <= 0 && d2 >= 0 && d6 <= 0)
            return a + ac * (d2 / (d2 - d6));

        var va = d3 * d6 - d5 * d4;
        if (va <= 0 && d4 - d3 >= 0 && d5 - d6 >= 0)
            return b + (c - b) * ((d4 - d3) / (d4 - d3 + d5 - d6));

        var scale = 1 / (va + vb + vc);
        return a + ab * (vb * scale) + ac * (vc * scale);
    }

    private Aabb BoxOf(int triangle)
    {
        var (a, b, c) = (Corners[triangle * 3], Corners[triangle * 3 + 1], Corners[triangle * 3 + 2]);
        return new Aabb(Vector3.Min(a, Vector3.Min(b, c)), Vector3.Max(a, Vector3.Max(b, c)));
    }
}
