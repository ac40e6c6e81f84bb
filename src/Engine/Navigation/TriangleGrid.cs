using System.Numerics;
using Engine.Physics;

namespace Engine.Navigation;

/// <summary>A spatial grid of triangles, which finds the triangles near a point.</summary>
internal sealed class TriangleGrid
{
    /// <summary>
    /// The average number of triangles in a cell. Searches are fastest when cells hold few triangles and triangles span few cells.
    /// </summary>
    private const float TrianglesPerCell = 1.5f;

    private readonly Vector2 _min;
    private readonly float _cell = 1;
    private readonly int _columns;
    private readonly int _rows;

    /// <summary>The index of each cell's first triangle.</summary>
    private readonly int[] _starts;
    private readonly int[] _triangles;

    /// <param name="corners">Three corners for each triangle.</param>
    public TriangleGrid(ReadOnlySpan<Vector2> corners)
    {
        var max = new Vector2(float.MinValue);
        _min = new Vector2(float.MaxValue);
        foreach (var corner in corners)
            (_min, max) = (Vector2.Min(_min, corner), Vector2.Max(max, corner));

        var size = Vector2.Max(Vector2.Zero, max - _min);
        if (corners.Length > 0)
            _cell = MathF.Max(0.01f, MathF.Sqrt(size.X * size.Y * 3 * TrianglesPerCell / corners.Length));

        (_columns, _rows) = ((int)(size.X / _cell) + 1, (int)(size.Y / _cell) + 1);
        var places = FindCells(corners);
        _starts = new int[_columns * _rows + 1];
        foreach (var (cell, _) in places)
            _starts[cell + 1]++;
        for (var i = 1; i < _starts.Length; i++)
            _starts[i] += _starts[i - 1];

        _triangles = new int[places.Count];
        var next = _starts.ToArray();
        foreach (var (cell, triangle) in places)
            _triangles[next[cell]++] = triangle;
    }

    public ReadOnlySpan<int> this[int column, int row]
    {
        get
        {
            var cell = row * _columns + column;
            return _triangles.AsSpan(_starts[cell], _starts[cell + 1] - _starts[cell]);
        }
    }

    /// <summary>The cells that a rectangle touches; outside of the grid, the cells at its border.</summary>
    public (int Left, int Bottom, int Right, int Top) CellsIn(Vector2 min, Vector2 max)
    {
        var (low, high) = ((min - _min) / _cell, (max - _min) / _cell);
        return (
            (int)Math.Clamp(low.X, 0, _columns - 1), (int)Math.Clamp(low.Y, 0, _rows - 1),
            (int)Math.Clamp(high.X, 0, _columns - 1), (int)Math.Clamp(high.Y, 0, _rows - 1));
    }

    private List<(int Cell, int Triangle)> FindCells(ReadOnlySpan<Vector2> corners)
    {
        var found = new List<(int, int)>();
        for (var i = 0; i < corners.Length; i += 3)
        {
            var triangle = corners.Slice(i, 3);
            var (left, bottom, right, top) = CellsIn(
                Vector2.Min(triangle[0], Vector2.Min(triangle[1], triangle[2])), Vector2.Max(triangle[0], Vector2.Max(triangle[1], triangle[2])));
            for (var row = bottom; row <= top; row++)
            {
                for (var column = left; column <= right; column++)
                {
                    if (Touches(triangle, _min + new Vector2(column + 0.5f, row + 0.5f) * _cell))
                        found.Add((row * _columns + column, i / 3));
                }
            }
        }

        return found;
    }

    /// <summary>Whether the triangle overlaps the cell: no side of the triangle has the whole cell outside of it.</summary>
    private bool Touches(ReadOnlySpan<Vector2> triangle, Vector2 center)
    {
        // Slightly more than half a cell, so that points exactly on a cell's edge are found.
        var half = _cell * 0.501f;
        for (var i = 0; i < 3; i++)
        {
            var side = triangle[(i + 1) % 3] - triangle[i];
            if (Exact.Cross(side, center - triangle[i]) < -half * (MathF.Abs(side.X) + MathF.Abs(side.Y)))
                return false;
        }

        return true;
    }
}
