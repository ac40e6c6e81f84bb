namespace Engine.Navigation;

internal sealed partial class Triangulation
{
    private readonly Stack<(int From, int To)> _lines = new();
    private readonly Queue<(int From, int To)> _crossed = new();
    private readonly List<(int From, int To)> _turned = [];

    /// <summary>Makes the line between two points an edge, or several edges. Where it crosses an earlier line, both share a new point.</summary>
    public void Fix(int from, int to)
    {
        _lines.Push((from, to));
        while (_lines.TryPop(out var line))
        {
            if (line.From == line.To)
                continue;

            if (FindEdge(line.From, line.To) is var edge && edge != None)
            {
                SetFixed(edge, true);
                continue;
            }

            if (FindCrossed(line.From, line.To))
                ClearWay(line.From, line.To);
        }
    }

    private int FindEdge(int from, int to)
    {
        var start = _edgeOfPoint[from];
        var edge = start;
        do
        {
            if (EndOf(edge) == to)
                return edge;

            edge = _twins[Previous(edge)];
        }
        while (edge != start && edge != None);

        if (edge == start)
            return None;

        // At a corner of the outer rectangle, the triangles do not form a full circle: search in the other direction too.
        for (edge = start; _twins[edge] != None;)
        {
            edge = Next(_twins[edge]);
            if (EndOf(edge) == to)
                return edge;
        }

        return None;
    }

    /// <summary>
    /// Collects the edges that a line crosses. If the line meets a point or another fixed line, it is split there and the result is false.
    /// </summary>
    private bool FindCrossed(int from, int to)
    {
        _crossed.Clear();
        var (a, b) = (_points[from], _points[to]);
        var edge = FindExit(from, to, out var met);
        if (met != None)
            return SplitAt(from, to, met);

        while (true)
        {
            if (_fixed[edge])
                return SplitAtCrossing(from, to, edge);

            _crossed.Enqueue((StartOf(edge), EndOf(edge)));
            var twin = _twins[edge];
            var corner = StartOf(Previous(twin));
            if (corner == to)
                return true;

            var side = GridPoint.Side(a, b, _points[corner]);
            if (side == 0)
                return SplitAt(from, to, corner);

            edge = side > 0 ? Next(twin) : Previous(twin);
        }
    }

    /// <summary>Finds the edge through which a line leaves the triangles around its start, or the point that it meets.</summary>
    private int FindExit(int from, int to, out int met)
    {
        var (a, b) = (_points[from], _points[to]);
        var start = _edgeOfPoint[from];
        var edge = start;
        met = None;
        do
        {
            var right = _points[EndOf(edge)];
            var side = GridPoint.Side(a, b, right);
            if (side == 0 && IsAhead(a, b, right))
            {
                met = EndOf(edge);
                return None;
            }

            if (side < 0 && GridPoint.Side(a, b, _points[StartOf(Previous(edge))]) > 0)
                return Next(edge);

            edge = _twins[Previous(edge)];
        }
        while (edge != start);

        throw new InvalidOperationException("A line leaves its start point in no direction.");
    }

    private static bool IsAhead(GridPoint a, GridPoint b, GridPoint point) =>
        (long)(b.X - a.X) * (point.X - a.X) + (long)(b.Y - a.Y) * (point.Y - a.Y) > 0;

    private bool SplitAt(int from, int to, int point)
    {
        _lines.Push((from, point));
        _lines.Push((point, to));
        return false;
    }

    private bool SplitAtCrossing(int from, int to, int edge)
    {
        var (start, end) = (StartOf(edge), EndOf(edge));
        SetFixed(edge, false);
        var crossing = Insert(GridPoint.Crossing(_points[from], _points[to], _points[start], _points[end]));
        SplitAt(start, end, crossing);
        return SplitAt(from, to, crossing);
    }

    /// <summary>Flips the crossed edges until none crosses the line, then restores the Delaunay condition around it.</summary>
    private void ClearWay(int from, int to)
    {
        var (a, b) = (_points[from], _points[to]);
        _turned.Clear();
        while (_crossed.TryDequeue(out var crossed))
        {
            var edge = FindEdge(crossed.From, crossed.To);
            var twin = _twins[edge];
            var (c, d) = (StartOf(Previous(edge)), StartOf(Previous(twin)));
            if (!IsConvex(StartOf(edge), EndOf(edge), c, d))
            {
                _crossed.Enqueue(crossed);
                continue;
            }

            Flip(edge);
            var isClear = c == from || c == to || d == from || d == to
                || Math.Sign(GridPoint.Side(a, b, _points[c])) == Math.Sign(GridPoint.Side(a, b, _points[d]));
            if (isClear)
                _turned.Add((c, d));
            else
                _crossed.Enqueue((c, d));
        }

        SetFixed(FindEdge(from, to), true);
        foreach (var (start, end) in _turned)
        {
            if (FindEdge(start, end) is var edge && edge != None)
                _suspects.Push(edge);

            RestoreSuspects();
        }
    }

    /// <summary>Whether the diagonal from c to d runs inside of the two triangles that share the edge from a to b.</summary>
    private bool IsConvex(int a, int b, int c, int d) =>
        GridPoint.Side(_points[d], _points[c], _points[a]) > 0 && GridPoint.Side(_points[d], _points[c], _points[b]) < 0;

    private void SetFixed(int edge, bool isFixed)
    {
        _fixed[edge] = isFixed;
        if (_twins[edge] != None)
            _fixed[_twins[edge]] = isFixed;
    }
}
