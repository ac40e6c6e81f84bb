/*
 * Turns the unblocked triangles of a triangulation into a compact mesh with neighbours, islands
 * and a spatial grid. From renumbers points, triangles and twin edges so that no gaps remain, then
 * hands them to the constructor, which derives the other tables. Edges and corners share one
 * numbering: edge e belongs to triangle e / 3 and starts at corner e, so a triangle's edges are 3t
 * to 3t + 2.
 */
using System.Numerics;
using Engine.Physics;

namespace Engine.Navigation;

/// <summary>The walkable ground as connected triangles.</summary>
/// <remarks>The mesh reuses the buffers of its last search, so that searches allocate nothing. It is not thread-safe.</remarks>
public sealed partial class NavigationMesh
{
    private const int None = -1;

    /// <summary>Three corners for each triangle, one triangle after the other.</summary>
    private readonly Vector2[] _corners;

    /// <summary>For each edge of each triangle, the same edge in the neighbouring triangle.</summary>
    private readonly int[] _twins;

    /// <summary>The island of each triangle; triangles of one island can reach each other.</summary>
    private readonly int[] _islands;
    private readonly IslandPlaces _places;
    private readonly TriangleGrid _grid;

    private NavigationMesh(NavigationTriangulation triangulation, int[] twins)
    {
        Triangulation = triangulation;
        _corners = [.. triangulation.Indices.Select(index => triangulation.Vertices[index].OnGround())];
        _twins = twins;
        _grid = new TriangleGrid(_corners);
        // Reads TriangleCount and _twins, so Triangulation and _twins have to be set first;
        // SizeOf, passed on below, likewise needs _corners.
        _islands = FindIslands();
        _places = new IslandPlaces(_islands, SizeOf);
        _visits = new Visit[TriangleCount];
    }

    public NavigationTriangulation Triangulation { get; }

    public int TriangleCount => Triangulation.Areas.Length;

    internal static NavigationMesh CreateEmpty() => new(new NavigationTriangulation([], [], []), []);

    /// <summary>Creates a mesh from the walkable triangles of a triangulation.</summary>
    internal static NavigationMesh From(Triangulation source, int[] areas)
    {
        var vertices = new List<Vector3>();
        var indices = new List<int>();
        var kept = new List<int>();
        var newPoints = new int[source.PointCount];
        var newTriangles = new int[areas.Length];
        Array.Fill(newPoints, None);
        Array.Fill(newTriangles, None);
        for (var i = 0; i < areas.Length; i++)
        {
            if (areas[i] == AreaMap.Blocked)
                continue;

            newTriangles[i] = kept.Count;
            kept.Add(i);
            for (var edge = i * 3; edge < i * 3 + 3; edge++)
            {
                var point = source.StartOf(edge);
                // A point is copied at its first use, so neighbouring triangles share one vertex,
                // and points that only blocked triangles use are left out.
                if (newPoints[point] == None)
                {
                    newPoints[point] = vertices.Count;
                    var place = source[point].ToGround();
                    vertices.Add(new Vector3(place.X, 0, place.Y));
                }

                indices.Add(newPoints[point]);
            }
        }

        var twins = new int[indices.Count];
        for (var edge = 0; edge < twins.Length; edge++)
        {
            var twin = source.TwinOf(kept[edge / 3] * 3 + edge % 3);
            // An edge towards a blocked triangle becomes a border. Otherwise the triangle is
            // renumbered and the position within it stays: if old triangle 5 is now 2, twin 16
            // becomes 2 * 3 + 1 = 7.
            twins[edge] = twin == Navigation.Triangulation.None || newTriangles[twin / 3] == None ? None : newTriangles[twin / 3] * 3 + twin % 3;
        }

        return new NavigationMesh(new NavigationTriangulation([.. vertices], [.. indices], [.. kept.Select(triangle => areas[triangle])]), twins);
    }

    private Vector2 Corner(int edge) => _corners[edge];

    /// <summary>
    /// Half the cross product of two sides from the first corner, positive for counter-clockwise
    /// triangles: sides (4, 0) and (0, 3) give 6.
    /// </summary>
    private float SizeOf(int triangle) =>
        Exact.Cross(Corner(triangle * 3 + 1) - Corner(triangle * 3), Corner(triangle * 3 + 2) - Corner(triangle * 3)) * 0.5f;

    private int[] FindIslands()
    {
        var islands = new int[TriangleCount];
        var open = new Stack<int>();
        var count = 0;
        for (var i = 0; i < islands.Length; i++)
        {
            if (islands[i] != 0)
                continue;

            // Islands count from 1 because 0 marks a triangle not yet reached. Triangles are
            // marked when pushed, so each enters the stack once.
            islands[i] = ++count;
            open.Push(i);
            while (open.TryPop(out var triangle))
            {
                for (var edge = triangle * 3; edge < triangle * 3 + 3; edge++)
                {
                    // At a border, -1 / 3 truncates to 0, which is still a valid index; the None
                    // test then skips the edge.
                    var next = _twins[edge] / 3;
                    if (_twins[edge] == None || islands[next] != 0)
                        continue;

                    islands[next] = count;
                    open.Push(next);
                }
            }
        }

        return islands;
    }
}
