using System.Numerics;
using Engine.Physics;

namespace Engine.Navigation;

public sealed partial class NavigationMesh
{
    /// <summary>How far off the mesh both ends of a path may be, in world units: walkers that slide around a corner leave it slightly.</summary>
    private const float LongestWayToMesh = 0.2f;

    /// <summary>Factor on the straight-line distance by which the search estimates the rest of a path (weighted A*).</summary>
    /// <remarks>
    /// In a crowded arena, paths are slightly shorter than with 1 and found four times as fast; with higher values they get longer.
    /// </remarks>
    private const float EstimateFactor = 1.15f;

    private readonly PriorityQueue<int, float> _open = new();
    private readonly List<int> _corridor = [];
    private readonly Funnel _funnel = new();
    private readonly Visit[] _visits;
    private int _search;

    /// <summary>The state of one triangle in a path search.</summary>
    private struct Visit
    {
        /// <summary>Length of the path so far.</summary>
        public float Cost;

        /// <summary>The point at which the path enters the triangle.</summary>
        public Vector2 Entry;

        /// <summary>The edge of the previous triangle through which the path comes.</summary>
        public int CameBy;

        /// <summary>The number of the search that wrote this entry; entries of earlier searches are ignored.</summary>
        public int Search;
    }

    /// <summary>
    /// Pathfinding with A*: finds the corners of a short path between two points of the mesh. Without a path the result is false and empty.
    /// </summary>
    /// <param name="from">The start, in the world.</param>
    /// <param name="to">The target, in the world.</param>
    /// <param name="path">Receives the corners.</param>
    /// <param name="zoneCost">How many times as costly a unit through a zone, such as water, is as a unit of common ground.</param>
    public bool FindPath(Vector3 from, Vector3 to, NavigationPath path, float zoneCost = 1)
    {
        path.Clear();
        var start = FindTriangle(from, LongestWayToMesh, out var first);
        var end = FindTriangle(to, LongestWayToMesh, out var last);
        if (start == None || end == None || _islands[start] != _islands[end])
            return false;

        var (origin, target) = (first.OnGround(), last.OnGround());
        path.Add(origin);
        if (start != end && Follow(start, origin, target, avoidsZones: zoneCost > 1) < 1)
        {
            FindCorridor(start, end, origin, target, zoneCost);
            _funnel.Begin(origin, path);
            foreach (var edge in _corridor)
            {
                if (zoneCost > 1 && IsBorder(edge))
                    Pin(_visits[_twins[edge] / 3].Entry, path);
                else
                    _funnel.Pass(Corner(Navigation.Triangulation.Next(edge)), Corner(edge));
            }

            _funnel.End(target);
        }

        path.Add(target);
        return true;
    }

    private bool IsZone(int triangle) => Triangulation.Areas[triangle] != 0;

    /// <summary>Whether an edge lies between a zone and common ground.</summary>
    private bool IsBorder(int edge) => IsZone(edge / 3) != IsZone(_twins[edge] / 3);

    /// <summary>Fixes a corner where the path crosses the border of a zone, because the funnel would otherwise cut through the zone.</summary>
    private void Pin(Vector2 place, NavigationPath path)
    {
        _funnel.End(place);
        path.Add(place);
        _funnel.Begin(place, path);
    }

    /// <summary>Searches the cheapest triangles first, and stores the edges that the path crosses, in order.</summary>
    private void FindCorridor(int start, int end, Vector2 origin, Vector2 target, float zoneCost)
    {
        _search++;
        _open.Clear();
        Enter(start, None, 0, origin, target);
        while (_open.TryDequeue(out var triangle, out var estimate) && triangle != end)
        {
            // The triangle was reached by a cheaper path after this entry was queued.
            var here = _visits[triangle];
            if (estimate > here.Cost + EstimateFactor * Vector2.Distance(here.Entry, target) + 0.001f)
                continue;

            for (var edge = triangle * 3; edge < triangle * 3 + 3; edge++)
            {
                var twin = _twins[edge];
                if (twin == None || twin == here.CameBy)
                    continue;

                // Out of a costly zone, the path takes the nearest point of the border.
                var isCostly = zoneCost > 1 && IsZone(triangle);
                var entry = isCostly && IsBorder(edge) ? Nearest(edge, here.Entry) : NearestOnWay(edge, here.Entry, target);
                var cost = here.Cost + Vector2.Distance(here.Entry, entry) * (isCostly ? zoneCost : 1);
                ref readonly var next = ref _visits[twin / 3];
                if (next.Search != _search || cost < next.Cost)
                    Enter(twin / 3, edge, cost, entry, target);
            }
        }

        _corridor.Clear();
        for (var triangle = end; triangle != start; triangle = _visits[triangle].CameBy / 3)
            _corridor.Add(_visits[triangle].CameBy);

        _corridor.Reverse();
    }

    private void Enter(int triangle, int edge, float cost, Vector2 entry, Vector2 target)
    {
        _visits[triangle] = new Visit { Cost = cost, Entry = entry, CameBy = edge, Search = _search };
        _open.Enqueue(triangle, cost + EstimateFactor * Vector2.Distance(entry, target));
    }

    private Vector2 Nearest(int edge, Vector2 from)
    {
        var start = Corner(edge);
        var along = Corner(Navigation.Triangulation.Next(edge)) - start;
        return start + along * Math.Clamp(Vector2.Dot(from - start, along) / along.LengthSquared(), 0, 1);
    }

    /// <summary>The point where the straight line to the target crosses an edge, or the nearer end of the edge if it does not.</summary>
    private Vector2 NearestOnWay(int edge, Vector2 from, Vector2 target)
    {
        var start = Corner(edge);
        var along = Corner(Navigation.Triangulation.Next(edge)) - start;
        var way = target - from;
        var slope = Exact.Cross(along, way);
        var share = MathF.Abs(slope) > 1e-9f ? Exact.Cross(from - start, way) / slope : 0.5f;
        return start + along * Math.Clamp(share, 0, 1);
    }
}
