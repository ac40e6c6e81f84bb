namespace Engine.Navigation;

/// <summary>A Delaunay triangulation that keeps given lines as edges.</summary>
/// <remarks>
/// Triangles are rows of three directed edges, counter-clockwise: edge <c>e</c> starts at <c>StartOf(e)</c>,
/// and its twin runs the other way in the neighbouring triangle.
/// </remarks>
internal sealed partial class Triangulation
{
    public const int None = -1;

    private readonly List<GridPoint> _points = [];
    private readonly List<int> _edgeOfPoint = [];
    private readonly List<int> _starts = [];
    private readonly List<int> _twins = [];
    private readonly List<bool> _fixed = [];
    private readonly Stack<int> _suspects = new();
    private int _last;

    /// <summary>Starts with the rectangle in which all points will lie.</summary>
    public Triangulation(GridPoint min, GridPoint max)
    {
        _points.AddRange([min, new GridPoint(max.X, min.Y), max, new GridPoint(min.X, max.Y)]);
        _edgeOfPoint.AddRange([0, 1, 2, 5]);
        AddTriangle(0, 1, 2);
        AddTriangle(0, 2, 3);
        Link(2, 3);
    }

    public int PointCount => _points.Count;
    public int TriangleCount => _starts.Count / 3;

    public static int Next(int edge) => edge % 3 == 2 ? edge - 2 : edge + 1;
    public static int Previous(int edge) => edge % 3 == 0 ? edge + 2 : edge - 1;

    public GridPoint this[int point] => _points[point];
    public int StartOf(int edge) => _starts[edge];
    public int EndOf(int edge) => _starts[Next(edge)];
    public int TwinOf(int edge) => _twins[edge];

    /// <summary>Whether the edge belongs to a line that was given, and must stay.</summary>
    public bool IsFixed(int edge) => _fixed[edge];

    /// <summary>Adds a point, or finds an existing one at the same place.</summary>
    public int Insert(GridPoint point)
    {
        var edge = Locate(point);
        if (_points[StartOf(edge)] == point)
            return StartOf(edge);

        var added = _points.Count;
        _points.Add(point);
        _edgeOfPoint.Add(None);
        if (GridPoint.Side(_points[StartOf(edge)], _points[EndOf(edge)], point) == 0)
            SplitEdge(edge, added);
        else
            SplitTriangle(edge, added);

        RestoreAround(added);
        return added;
    }

    /// <summary>
    /// Finds the triangle that holds a point: returns an edge that starts at the point, else an edge that it lies on, else any edge.
    /// </summary>
    private int Locate(GridPoint point)
    {
        var edge = _last;
        for (var turn = 0; ; turn++)
        {
            // Each step starts at another edge, so that the walk cannot run in circles.
            var first = edge - edge % 3;
            var crossed = None;
            for (var i = 0; i < 3 && crossed == None; i++)
            {
                var candidate = first + (i + turn) % 3;
                if (GridPoint.Side(_points[StartOf(candidate)], _points[EndOf(candidate)], point) < 0)
                    crossed = _twins[candidate];
            }

            if (crossed != None)
            {
                edge = crossed;
                continue;
            }

            _last = first;
            for (var i = first; i < first + 3; i++)
            {
                if (_points[StartOf(i)] == point)
                    return i;
            }

            for (var i = first; i < first + 3; i++)
            {
                if (GridPoint.Side(_points[StartOf(i)], _points[EndOf(i)], point) == 0)
                    return i;
            }

            return first;
        }
    }

    private void SplitTriangle(int edge, int point)
    {
        var (e, f, g) = (edge, Next(edge), Previous(edge));
        var (a, b, c) = (_starts[e], _starts[f], _starts[g]);
        var (beyondF, fixedF) = (_twins[f], _fixed[f]);
        var (beyondG, fixedG) = (_twins[g], _fixed[g]);
        var two = AddTriangle(b, c, point);
        var three = AddTriangle(c, a, point);
        _starts[g] = point;
        _fixed[f] = _fixed[g] = false;
        Link(two, beyondF, fixedF);
        Link(three, beyondG, fixedG);
        Link(f, two + 2);
        Link(two + 1, three + 2);
        Link(three + 1, g);
        Anchor(e);
        Anchor(two);
        Anchor(three);
    }

    private void SplitEdge(int edge, int point)
    {
        var twin = _twins[edge];
        var isFixed = _fixed[edge];
        var near = Halve(edge, point);
        var far = Halve(twin, point);
        Link(edge, far, isFixed);
        Link(twin, near, isFixed);
    }

    /// <summary>Splits a triangle from a new point on one edge to the opposite corner; returns the edge's second half.</summary>
    private int Halve(int edge, int point)
    {
        var (next, previous) = (Next(edge), Previous(edge));
        var (b, c) = (_starts[next], _starts[previous]);
        var (beyond, wasFixed) = (_twins[next], _fixed[next]);
        var half = AddTriangle(point, b, c);
        _starts[next] = point;
        _fixed[next] = false;
        Link(half + 1, beyond, wasFixed);
        Link(next, half + 2);
        Anchor(edge);
        Anchor(half);
        return half;
    }

    /// <summary>Restores the Delaunay condition around a new point, by flipping edges whose circle contains a corner.</summary>
    private void RestoreAround(int point)
    {
        var start = _edgeOfPoint[point];
        var edge = start;
        do
        {
            _suspects.Push(Next(edge));
            edge = _twins[Previous(edge)];
        }
        while (edge != start);

        RestoreSuspects();
    }

    private void RestoreSuspects()
    {
        while (_suspects.TryPop(out var edge))
        {
            var twin = _twins[edge];
            if (twin == None || _fixed[edge])
                continue;

            if (!GridPoint.IsInCircle(_points[_starts[edge]], _points[EndOf(edge)], _points[_starts[Previous(edge)]], _points[_starts[Previous(twin)]]))
                continue;

            Flip(edge);
            _suspects.Push(edge);
            _suspects.Push(Next(edge));
            _suspects.Push(twin);
            _suspects.Push(Next(twin));
        }
    }

    /// <summary>Replaces the diagonal between two triangles by the other diagonal, which becomes the edge before the given one.</summary>
    private void Flip(int edge)
    {
        var twin = _twins[edge];
        var (before, beforeTwin) = (Previous(edge), Previous(twin));
        var (c, d) = (_starts[before], _starts[beforeTwin]);
        var (beyond, isFixed) = (_twins[before], _fixed[before]);
        _starts[edge] = d;
        _starts[twin] = c;
        Link(edge, _twins[beforeTwin], _fixed[beforeTwin]);
        Link(twin, beyond, isFixed);
        Link(before, beforeTwin);
        Anchor(edge);
        Anchor(twin);
    }

    private int AddTriangle(int a, int b, int c)
    {
        var first = _starts.Count;
        _starts.AddRange([a, b, c]);
        _twins.AddRange([None, None, None]);
        _fixed.AddRange([false, false, false]);
        return first;
    }

    private void Link(int edge, int twin, bool isFixed = false)
    {
        _twins[edge] = twin;
        _fixed[edge] = isFixed;
        if (twin == None)
            return;

        _twins[twin] = edge;
        _fixed[twin] = isFixed;
    }

    /// <summary>Stores, for every corner of a triangle, an edge that starts there.</summary>
    private void Anchor(int edge)
    {
        _edgeOfPoint[_starts[edge]] = edge;
        _edgeOfPoint[_starts[Next(edge)]] = Next(edge);
        _edgeOfPoint[_starts[Previous(edge)]] = Previous(edge);
    }
}
