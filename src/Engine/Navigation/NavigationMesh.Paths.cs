using System.Numerics;
using Engine.Physics;

namespace Engine.Navigation;

public sealed partial class NavigationMesh
{
    /// <summary>How far off the mesh both ends of a path may be; walkers that slide around a corner are off by a little.</summary>
    private const float Reach = 0.2f;

    private readonly PriorityQueue<int, float> _open = new();
    private readonly List<int> _corridor = [];
    private readonly Funnel _funnel = new();
    private readonly float[] _costs;
    private readonly Vector2[] _entries;
    private readonly int[] _cameBy;
    private readonly int[] _searches;
    private int _search;

    /// <summary>Finds the corners of a short way between two points of the mesh; without one the path is empty.</summary>
    public bool FindPath(Vector3 from, Vector3 to, NavigationPath path)
    {
        path.Clear();
        var start = FindTriangle(from, Reach, out var first);
        var end = FindTriangle(to, Reach, out var last);
        if (start == None || end == None || _islands[start] != _islands[end])
            return false;

        var (origin, target) = (first.OnGround(), last.OnGround());
        path.Add(origin);
        if (!IsStraightWay(start, end, origin, target))
        {
            FindCorridor(start, end, origin, target);
            _funnel.Begin(origin, path);
            foreach (var edge in _corridor)
                _funnel.Pass(Corner(Navigation.Triangulation.Next(edge)), Corner(edge));

            _funnel.End(target);
        }

        path.Add(target);
        return true;
    }

    /// <summary>Follows the straight line from triangle to triangle; when in doubt the answer is no.</summary>
    private bool IsStraightWay(int triangle, int end, Vector2 from, Vector2 to)
    {
        var way = to - from;
        var entry = None;
        for (var steps = 0; steps < TriangleCount && triangle != end; steps++)
        {
            var exit = None;
            for (var edge = triangle * 3; edge < triangle * 3 + 3; edge++)
            {
                if (edge != entry && Exact.Cross(way, Corner(edge) - from) < 0 && Exact.Cross(way, Corner(Navigation.Triangulation.Next(edge)) - from) > 0)
                    exit = edge;
            }

            if (exit == None || _twins[exit] == None)
                return false;

            entry = _twins[exit];
            triangle = entry / 3;
        }

        return triangle == end;
    }

    /// <summary>Searches best first; leaves the edges to cross, in order.</summary>
    private void FindCorridor(int start, int end, Vector2 origin, Vector2 target)
    {
        _search++;
        _open.Clear();
        Enter(start, None, 0, origin, target);
        while (_open.TryDequeue(out var triangle, out var estimate) && triangle != end)
        {
            // An entry that a shorter way has overtaken since.
            if (estimate > _costs[triangle] + Vector2.Distance(_entries[triangle], target) + 0.001f)
                continue;

            for (var edge = triangle * 3; edge < triangle * 3 + 3; edge++)
            {
                var twin = _twins[edge];
                if (twin == None || twin == _cameBy[triangle])
                    continue;

                var entry = NearestOnWay(edge, _entries[triangle], target);
                var cost = _costs[triangle] + Vector2.Distance(_entries[triangle], entry);
                if (_searches[twin / 3] != _search || cost < _costs[twin / 3])
                    Enter(twin / 3, edge, cost, entry, target);
            }
        }

        _corridor.Clear();
        for (var triangle = end; triangle != start; triangle = _cameBy[triangle] / 3)
            _corridor.Add(_cameBy[triangle]);

        _corridor.Reverse();
    }

    private void Enter(int triangle, int edge, float cost, Vector2 entry, Vector2 target)
    {
        _searches[triangle] = _search;
        _cameBy[triangle] = edge;
        _costs[triangle] = cost;
        _entries[triangle] = entry;
        _open.Enqueue(triangle, cost + Vector2.Distance(entry, target));
    }

    /// <summary>Where the straight line to the target crosses an edge, or the end of the edge that is nearer to it.</summary>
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
