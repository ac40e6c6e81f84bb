/*
 * Reduces one part of a collider to its ground points between two heights and wraps them in a
 * convex hull. Upright boxes give four corners directly; tilted boxes and mesh parts have their
 * edges cut by AddEdge, and CloseHull then turns _points into _hull. Both lists are reused, so
 * Outline must be read before the next Lay.
 */
using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine.Physics;

/// <summary>Projects the part of a shape between two heights onto the ground, as a counter-clockwise convex outline.</summary>
internal sealed class OutlineBuilder
{
    private readonly List<Vector2> _points = [];
    private readonly List<Vector2> _hull = [];
    private float _low;
    private float _high;

    /// <summary>The corners of the last shape; empty when it lies outside of the heights.</summary>
    public ReadOnlySpan<Vector2> Outline => CollectionsMarshal.AsSpan(_hull);

    /// <summary>Projects one part of a collider and returns the radius of its rounded rim.</summary>
    public float Lay(Collider collider, int part, float low, float high)
    {
        (_low, _high) = (low, high);
        _points.Clear();
        _hull.Clear();
        if (collider.Surface is not { } mesh)
            return Add(collider.Shape);

        // Joining every pair of corners needs no edge list: segments through the inside only add
        // points that the hull drops.
        var corners = mesh.CornersOf(part);
        for (var i = 0; i < corners.Length; i++)
        {
            for (var j = 0; j < i; j++)
                AddEdge(corners[i], corners[j]);
        }

        CloseHull();
        return 0;
    }

    private float Add(in RoundedBox shape)
    {
        var radius = shape.Radius;
        if (shape.IsUpright)
        {
            // Above and below the core, the rounded rim gets narrower.
            var beyond = MathF.Max(0, MathF.Max(_low - shape.Top, shape.Bottom - _high));
            // A box without a rim has 0 for both values and must stay. With radius 0.5, a gap of
            // 0.3 leaves a rim of 0.4.
            if (beyond > 0 && beyond >= radius)
                return 0;

            radius = MathF.Sqrt(radius * radius - beyond * beyond);
            var (x, z) = (shape.AxisX * shape.Half.X, shape.AxisZ * shape.Half.Z);
            AddCorner(shape.Center - x - z);
            AddCorner(shape.Center + x - z);
            AddCorner(shape.Center + x + z);
            AddCorner(shape.Center - x + z);
        }
        else
        {
            (_low, _high) = (_low - radius, _high + radius);
            Span<Vector3> corners = stackalloc Vector3[8];
            for (var i = 0; i < 8; i++)
            {
                corners[i] = shape.Center
                    + shape.AxisX * ((i & 1) == 0 ? -shape.Half.X : shape.Half.X)
                    + shape.AxisY * ((i & 2) == 0 ? -shape.Half.Y : shape.Half.Y)
                    + shape.AxisZ * ((i & 4) == 0 ? -shape.Half.Z : shape.Half.Z);
            }

            for (var i = 0; i < 8; i++)
            {
                for (var bit = 1; bit < 8; bit <<= 1)
                {
                    // Corners that differ in one bit share an edge; requiring a clear bit visits
                    // each of the 12 edges once.
                    if ((i & bit) == 0)
                        AddEdge(corners[i], corners[i | bit]);
                }
            }
        }

        CloseHull();
        return radius;
    }

    private void AddCorner(Vector3 corner) => _points.Add(corner.OnGround());

    /// <summary>Adds both ends of the part of an edge that lies between the two heights.</summary>
    private void AddEdge(Vector3 a, Vector3 b)
    {
        if (a.Y > b.Y)
            (a, b) = (b, a);

        if (b.Y <= _low || a.Y >= _high)
            return;

        // A level edge that gets here lies strictly between the heights, so neither cut divides by
        // 0.
        var rise = b - a;
        AddCorner(a.Y < _low ? a + rise * ((_low - a.Y) / rise.Y) : a);
        AddCorner(b.Y > _high ? a + rise * ((_high - a.Y) / rise.Y) : b);
    }

    private void CloseHull()
    {
        if (_points.Count == 0)
            return;

        _points.Sort(static (a, b) => a.X != b.X ? a.X.CompareTo(b.X) : a.Y.CompareTo(b.Y));
        var points = CollectionsMarshal.AsSpan(_points);
        foreach (var point in points)
            Extend(point, 2);

        // This limit keeps the way back, which adds the upper chain, from removing corners of the
        // lower one.
        var lower = _hull.Count + 1;
        for (var i = points.Length - 2; i >= 0; i--)
            Extend(points[i], lower);

        // The way back ends on the first point again; a lone point has no such copy.
        if (_hull.Count > 1)
            _hull.RemoveAt(_hull.Count - 1);
    }

    private void Extend(Vector2 point, int keep)
    {
        // Drops the last corner unless it makes a left turn, which also removes points on a
        // straight line.
        while (_hull.Count >= keep && Exact.Cross(_hull[^1] - _hull[^2], point - _hull[^1]) <= 1e-9f)
            _hull.RemoveAt(_hull.Count - 1);

        if (_hull.Count == 0 || _hull[^1] != point)
            _hull.Add(point);
    }
}
