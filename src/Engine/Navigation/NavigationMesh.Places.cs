using System.Numerics;
using Engine.Physics;

namespace Engine.Navigation;

public sealed partial class NavigationMesh
{
    /// <summary>Finds the point of the mesh that is nearest to another point, within a distance.</summary>
    public bool FindNearest(Vector3 point, float maxDistance, out Vector3 nearest) =>
        FindTriangle(point, maxDistance, out nearest) != None;

    /// <summary>Picks a random point, uniformly distributed over all ground that can be reached from a place.</summary>
    public bool FindRandomReachable(Vector3 from, RandomSource random, out Vector3 point)
    {
        point = default;
        var start = FindTriangle(from, LongestWayToMesh, out _);
        if (start == None)
            return false;

        var chosen = _places.Draw(_islands[start], random);
        var (u, v) = ((float)random.NextDouble(), (float)random.NextDouble());
        if (u + v > 1)
            (u, v) = (1 - u, 1 - v);

        var corner = Corner(chosen * 3);
        var place = corner + (Corner(chosen * 3 + 1) - corner) * u + (Corner(chosen * 3 + 2) - corner) * v;
        point = new Vector3(place.X, 0, place.Y);
        return true;
    }

    /// <summary>Searches in growing circles, so that a point on the mesh is found at once.</summary>
    private int FindTriangle(Vector3 point, float maxDistance, out Vector3 nearest)
    {
        nearest = default;
        var room = maxDistance * maxDistance - point.Y * point.Y;
        if (!(room >= 0))
            return None;

        var farthest = MathF.Sqrt(room);
        var ground = point.OnGround();
        for (var radius = MathF.Min(0.01f, farthest); ; radius = MathF.Min(radius * 6, farthest))
        {
            var triangle = FindWithin(ground, radius, out var found);
            if (triangle != None)
            {
                nearest = new Vector3(found.X, 0, found.Y);
                return triangle;
            }

            if (radius >= farthest)
                return None;
        }
    }

    /// <summary>The triangle nearest to a point; of several equally near triangles the first.</summary>
    private int FindWithin(Vector2 point, float radius, out Vector2 nearest)
    {
        nearest = default;
        var (best, bestSquare) = (None, radius * radius);
        var (left, bottom, right, top) = _grid.CellsIn(point - new Vector2(radius), point + new Vector2(radius));
        for (var row = bottom; row <= top; row++)
        {
            for (var column = left; column <= right; column++)
            {
                foreach (var triangle in _grid[column, row])
                {
                    var candidate = NearestIn(triangle, point);
                    var square = Vector2.DistanceSquared(candidate, point);
                    if (square < bestSquare || (square == bestSquare && (best == None || triangle < best)))
                        (best, bestSquare, nearest) = (triangle, square, candidate);
                }
            }
        }

        return best;
    }

    private Vector2 NearestIn(int triangle, Vector2 point)
    {
        // Far away, all distances overflow to infinity; a corner then serves as the nearest point.
        var best = Corner(triangle * 3);
        var bestDistance = float.MaxValue;
        var isInside = true;
        for (var edge = triangle * 3; edge < triangle * 3 + 3; edge++)
        {
            var start = Corner(edge);
            var way = Corner(Navigation.Triangulation.Next(edge)) - start;
            if (Exact.Cross(way, point - start) >= 0)
                continue;

            isInside = false;
            var candidate = start + way * Math.Clamp(Exact.Dot(point - start, way) / Exact.Dot(way, way), 0, 1);
            var distance = Vector2.DistanceSquared(candidate, point);
            if (distance < bestDistance)
                (best, bestDistance) = (candidate, distance);
        }

        return isInside ? point : best;
    }
}
