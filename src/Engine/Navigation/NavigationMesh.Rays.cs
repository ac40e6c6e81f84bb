using System.Numerics;
using Engine.Physics;

namespace Engine.Navigation;

public sealed partial class NavigationMesh
{
    /// <summary>
    /// Edges nearer than this, in world units, count as touched and not as crossed, because paths run along walls and past their corners.
    /// </summary>
    private const float TouchDistance = 0.001f;

    /// <summary>Follows a straight line between two points; true if an edge of the mesh stops it, with the place where it does.</summary>
    /// <remarks>Heights are ignored. A line that does not start on the mesh meets no edge.</remarks>
    public bool Raycast(Vector3 from, Vector3 to, out Vector3 edge)
    {
        edge = default;
        var start = FindTriangle(new Vector3(from.X, 0, from.Z), LongestWayToMesh, out var first);
        if (start == None)
            return false;

        var (origin, target) = (first.OnGround(), to.OnGround());
        var share = Follow(start, origin, target);
        if (share >= 1)
            return false;

        var end = origin + (target - origin) * share;
        edge = new Vector3(end.X, 0, end.Y);
        return true;
    }

    /// <summary>Follows a line from triangle to triangle; returns the share of the line that lies on the mesh, 1 for all of it.</summary>
    /// <param name="triangle">The triangle in which the line starts.</param>
    /// <param name="from">The start of the line.</param>
    /// <param name="to">The end of the line.</param>
    /// <param name="avoidsZones">Returns 0 for a line through a zone.</param>
    private float Follow(int triangle, Vector2 from, Vector2 to, bool avoidsZones = false)
    {
        var way = to - from;
        for (var steps = 0; steps < TriangleCount; steps++)
        {
            if (avoidsZones && IsZone(triangle))
                return 0;

            var exit = FindExit(triangle, from, to, way, out var share);
            if (exit == None || share >= 1)
                return 1;

            if (_twins[exit] != None)
            {
                triangle = _twins[exit] / 3;
                continue;
            }

            triangle = PassCorner(exit, from + way * share, way);
            if (triangle == None)
                return MathF.Max(0, share);
        }

        return 0;
    }

    /// <summary>The edge through which a line leaves a triangle; <see cref="None"/> if the line ends there.</summary>
    private int FindExit(int triangle, Vector2 from, Vector2 to, Vector2 way, out float share)
    {
        var exit = None;
        share = 1;
        for (var edge = triangle * 3; edge < triangle * 3 + 3; edge++)
        {
            var start = Corner(edge);
            var side = Corner(Navigation.Triangulation.Next(edge)) - start;
            var slope = Exact.Cross(side, way);
            if (slope >= 0)
                continue;

            var reached = Exact.Cross(side, from - start) / -slope;
            if (reached >= share || (_twins[edge] == None && Exact.Cross(side, to - start) > -TouchDistance * Exact.Length(side)))
                continue;

            (exit, share) = (edge, reached);
        }

        return exit;
    }

    /// <summary>Finds the triangle behind an obstacle's corner, if a line goes exactly through the corner.</summary>
    private int PassCorner(int edge, Vector2 place, Vector2 way)
    {
        var (start, end) = (Corner(edge), Corner(Navigation.Triangulation.Next(edge)));
        if (MathF.Min(Vector2.DistanceSquared(place, start), Vector2.DistanceSquared(place, end)) > TouchDistance * TouchDistance)
            return None;

        var behind = place + way * (10 * TouchDistance / Exact.Length(way));
        return FindTriangle(new Vector3(behind.X, 0, behind.Y), TouchDistance, out _);
    }
}
