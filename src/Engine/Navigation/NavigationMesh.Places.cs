using System.Numerics;
using Engine.Physics;

namespace Engine.Navigation;

public sealed partial class NavigationMesh
{
    /// <summary>Finds the point of the mesh that is nearest to another, if one lies within a distance.</summary>
    public bool FindNearest(Vector3 point, float maxDistance, out Vector3 nearest) =>
        FindTriangle(point, maxDistance, out nearest) != None;

    /// <summary>Draws a point, each as likely as any other, from all ground that can be reached from a place.</summary>
    public bool FindRandomReachable(Vector3 from, RandomSource random, out Vector3 point)
    {
        point = default;
        var start = FindTriangle(from, Reach, out _);
        if (start == None)
            return false;

        var total = 0.0;
        for (var i = 0; i < TriangleCount; i++)
            total += _islands[i] == _islands[start] ? SizeOf(i) : 0;

        var rest = random.NextDouble() * total;
        var chosen = start;
        for (var i = 0; i < TriangleCount && rest >= 0; i++)
        {
            if (_islands[i] != _islands[start])
                continue;

            chosen = i;
            rest -= SizeOf(i);
        }

        var (u, v) = ((float)random.NextDouble(), (float)random.NextDouble());
        if (u + v > 1)
            (u, v) = (1 - u, 1 - v);

        var corner = Corner(chosen * 3);
        var place = corner + (Corner(chosen * 3 + 1) - corner) * u + (Corner(chosen * 3 + 2) - corner) * v;
        point = new Vector3(place.X, 0, place.Y);
        return true;
    }

    private float SizeOf(int triangle) =>
        Exact.Cross(Corner(triangle * 3 + 1) - Corner(triangle * 3), Corner(triangle * 3 + 2) - Corner(triangle * 3)) * 0.5f;

    /// <summary>Looks around in growing circles, so that a point on the mesh is found at once.</summary>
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
            var search = new NearestSearch(this, ground, radius);
            var reach = new Vector3(radius, radius, 0);
            _tree.Search(new Aabb(new Vector3(ground, 0) - reach, new Vector3(ground, 0) + reach), ref search);
            if (search.Triangle != None)
            {
                nearest = new Vector3(search.Nearest.X, 0, search.Nearest.Y);
                return search.Triangle;
            }

            if (radius >= farthest)
                return None;
        }
    }

    private Vector2 NearestIn(int triangle, Vector2 point)
    {
        var best = point;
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

    private struct NearestSearch(NavigationMesh mesh, Vector2 point, float radius) : ITreeVisitor
    {
        private float _distance = radius * radius;

        public int Triangle = None;
        public Vector2 Nearest;

        public float Visit(int item, float distance)
        {
            var candidate = mesh.NearestIn(item, point);
            var square = Vector2.DistanceSquared(candidate, point);
            if (square > _distance || (square == _distance && Triangle != None && Triangle < item))
                return 0;

            (_distance, Triangle, Nearest) = (square, item, candidate);
            return 0;
        }
    }
}
