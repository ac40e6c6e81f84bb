using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine.Physics;

/// <summary>Ground outlines of obstacles in packed arrays, so that a moving body tests them quickly.</summary>
internal sealed partial class Outlines
{
    [Dependency] private static partial OutlineBuilder Builder { get; }

    /// <summary>The initial capacity, for the usual number of corners around a body.</summary>
    private const int UsualCornerCount = 32;

    private readonly List<Obstacle> _obstacles = [];
    private readonly List<Vector2> _corners = new(UsualCornerCount);

    /// <summary>The outward direction of the edge that starts at the corner of the same index.</summary>
    private readonly List<Vector2> _normals = new(UsualCornerCount);

    public int Count => _obstacles.Count;

    public void Clear()
    {
        _obstacles.Clear();
        _corners.Clear();
        _normals.Clear();
    }

    /// <summary>Adds the part of a collider that lies between two heights.</summary>
    public void Add(Collider collider, float low, float high)
    {
        var builder = Builder;
        var count = collider.Surface?.PartCount ?? 1;
        for (var part = 0; part < count; part++)
        {
            var rim = builder.Lay(collider, part, low, high);
            Add(builder.Outline, rim);
        }
    }

    /// <summary>Finds the obstacle with the deepest overlap with a disc; the result does not depend on the order of the obstacles.</summary>
    public bool FindDeepest(Vector2 center, float radius, out float depth, out Vector2 away)
    {
        depth = 0;
        away = default;
        foreach (ref readonly var obstacle in CollectionsMarshal.AsSpan(_obstacles))
        {
            if (center.X + radius < obstacle.Min.X || center.X - radius > obstacle.Max.X || center.Y + radius < obstacle.Min.Y || center.Y - radius > obstacle.Max.Y)
                continue;

            var here = radius + obstacle.Radius - Distance(obstacle, center, out var direction);
            if (here < depth || (here == depth && (depth == 0 || IsBefore(away, direction))))
                continue;

            depth = here;
            away = direction;
        }

        return depth > 0;
    }

    private void Add(ReadOnlySpan<Vector2> corners, float radius)
    {
        if (corners.Length == 0)
            return;

        var (min, max) = (corners[0], corners[0]);
        var first = _corners.Count;
        for (var i = 0; i < corners.Length; i++)
        {
            (min, max) = (Vector2.Min(min, corners[i]), Vector2.Max(max, corners[i]));
            var edge = corners[(i + 1) % corners.Length] - corners[i];
            var length = Exact.Length(edge);
            _corners.Add(corners[i]);
            _normals.Add(length > 0 ? new Vector2(edge.Y, -edge.X) / length : Vector2.UnitX);
        }

        _obstacles.Add(new Obstacle(first, corners.Length, radius, min - new Vector2(radius), max + new Vector2(radius)));
    }

    /// <summary>The distance from the outline without its rim, negative inside, and the direction out of it.</summary>
    private float Distance(in Obstacle obstacle, Vector2 point, out Vector2 direction)
    {
        var corners = CollectionsMarshal.AsSpan(_corners).Slice(obstacle.First, obstacle.Count);
        if (corners.Length == 1)
            return From(corners[0], point, Vector2.UnitX, out direction);

        var normals = CollectionsMarshal.AsSpan(_normals).Slice(obstacle.First, obstacle.Count);
        var farthest = float.NegativeInfinity;
        var edge = 0;
        for (var i = 0; i < corners.Length; i++)
        {
            var distance = Exact.Dot(point - corners[i], normals[i]);
            if (distance <= farthest)
                continue;

            farthest = distance;
            edge = i;
        }

        direction = normals[edge];
        if (farthest <= 0 && corners.Length > 2)
            return farthest;

        var (start, end) = (corners[edge], corners[(edge + 1) % corners.Length]);
        var along = new Vector2(-direction.Y, direction.X);
        if (Exact.Dot(point - start, along) < 0)
            return From(start, point, direction, out direction);

        return Exact.Dot(point - end, along) > 0 ? From(end, point, direction, out direction) : farthest;
    }

    private static float From(Vector2 corner, Vector2 point, Vector2 otherwise, out Vector2 direction)
    {
        var offset = point - corner;
        var distance = Exact.Length(offset);
        direction = distance > 1e-9f ? offset / distance : otherwise;
        return distance;
    }

    private static bool IsBefore(Vector2 a, Vector2 b) => a.X < b.X || (a.X == b.X && a.Y <= b.Y);
}
