using System.Numerics;

namespace Engine.Navigation;

/// <summary>
/// Divides the area inside outlines into triangles. An outline inside another one is a hole, an outline in a hole is an island.
/// </summary>
public static class OutlineFill
{
    /// <returns>The corners, rounded to millimetres, and three indices for each triangle, counter-clockwise.</returns>
    public static (Vector2[] Points, int[] Triangles) Triangulate(IEnumerable<Vector2[]> outlines)
    {
        GridPoint[][] lines = [.. outlines.Select(static outline => Array.ConvertAll(outline, GridPoint.From))];
        GridPoint[] corners = [.. lines.SelectMany(static line => line)];
        if (corners.Length == 0)
            return ([], []);

        var triangulation = new Triangulation(
            new GridPoint(corners.Min(static point => point.X) - 1, corners.Min(static point => point.Y) - 1),
            new GridPoint(corners.Max(static point => point.X) + 1, corners.Max(static point => point.Y) + 1));
        foreach (var line in lines)
        {
            var points = Array.ConvertAll(line, triangulation.Insert);
            for (var i = 0; i < points.Length; i++)
                triangulation.Fix(points[i], points[(i + 1) % points.Length]);
        }

        List<int> triangles = [];
        for (var edge = 0; edge < triangulation.TriangleCount * 3; edge += 3)
        {
            ReadOnlySpan<int> triangle = [triangulation.StartOf(edge), triangulation.StartOf(edge + 1), triangulation.StartOf(edge + 2)];
            if (IsInside(lines, triangulation[triangle[0]], triangulation[triangle[1]], triangulation[triangle[2]]))
                triangles.AddRange(triangle);
        }

        int[] used = [.. triangles.Distinct()];
        return (Array.ConvertAll(used, point => triangulation[point].ToGround()), [.. triangles.Select(point => Array.IndexOf(used, point))]);
    }

    /// <summary>Counts the outline edges to the right of a triangle's centre; coordinates are tripled so that the centre is exact.</summary>
    private static bool IsInside(GridPoint[][] lines, GridPoint a, GridPoint b, GridPoint c)
    {
        var (x, y) = ((long)a.X + b.X + c.X, (long)a.Y + b.Y + c.Y);
        var isInside = false;
        foreach (var line in lines)
        {
            for (var i = 0; i < line.Length; i++)
            {
                var (from, to) = (line[i], line[(i + 1) % line.Length]);
                var (isAbove, isNextAbove) = (3L * from.Y > y, 3L * to.Y > y);
                if (isAbove == isNextAbove)
                    continue;

                var side = (to.X - from.X) * (y - 3L * from.Y) - (to.Y - from.Y) * (x - 3L * from.X);
                isInside ^= side > 0 == isNextAbove;
            }
        }

        return isInside;
    }
}
