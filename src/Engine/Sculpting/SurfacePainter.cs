/*
 * Gives each triangle of a surface its colours and creates the vertices that carry them. The
 * constructor computes, for every point, its depth in each shape's region; Add then compares the
 * colours of a triangle's corners. If they differ, FindEdge picks one region whose border is drawn
 * through the triangle, and the vertices carry both colours and their depth in that region. Vertex
 * shares equal vertices between triangles, and the index lists refer to its results.
 */
using Engine.Rendering;

namespace Engine.Sculpting;

/// <summary>Colours a surface. The border between two colours can run sharply through a triangle.</summary>
internal sealed class SurfacePainter
{
    private readonly Surface _surface;
    private readonly Shape[] _shapes;
    private readonly float _outline;
    /// <summary>
    /// The depths of all points in one array, a run of one value per shape for each point;
    /// RegionsOf cuts out a point's run.
    /// </summary>
    private readonly float[] _regions;
    /// <summary>
    /// The key holds edge and colours too, because neighbouring triangles may need the same point
    /// with a different border.
    /// </summary>
    private readonly Dictionary<(int Point, int Edge, Color32 Outside, Color32 Inside), int> _vertices = [];
    private readonly List<MeshVertex> _result = [];
    /// <summary>
    /// Grows together with _result, so that equal indices belong together.
    /// </summary>
    private readonly List<int> _sources = [];

    private SurfacePainter(Surface surface, Shape[] shapes, float outline)
    {
        _outline = outline;
        _surface = surface;
        _shapes = shapes;
        _regions = new float[surface.Positions.Length * shapes.Length];
        // Needs the fields above, since RegionsOf uses them. Each point writes to its own run, so
        // the loop needs no lock.
        Parallel.For(0, surface.Positions.Length, i => SurfaceField.Regions(shapes, surface.Positions[i], RegionsOf(i)));
    }

    /// <summary>Returns the coloured vertices, the index of the surface point from which each came, and the triangles.</summary>
    public static (List<MeshVertex> Vertices, List<int> Sources, List<int> Triangles) Paint(
        Surface surface, Shape[] shapes, float outline)
    {
        var painter = new SurfacePainter(surface, shapes, outline);
        var triangles = new List<int>(surface.Triangles.Count);
        for (var i = 0; i < surface.Triangles.Count; i += 3)
            painter.Add(surface.Triangles[i], surface.Triangles[i + 1], surface.Triangles[i + 2], triangles);

        return (painter._result, painter._sources, triangles);
    }

    private void Add(int a, int b, int c, List<int> triangles)
    {
        var (colorA, colorB, colorC) = (ColorOf(RegionsOf(a)), ColorOf(RegionsOf(b)), ColorOf(RegionsOf(c)));
        if (colorA == colorB && colorB == colorC)
        {
            triangles.AddRange([Vertex(a, -1, colorA, colorA), Vertex(b, -1, colorA, colorA), Vertex(c, -1, colorA, colorA)]);
            return;
        }

        // All three corners get the same edge, so that the depth can be interpolated across the
        // triangle and reaches zero at the border.
        var (edge, outside, inside) = FindEdge(a, b, c, colorA, colorB, colorC);
        triangles.AddRange([Vertex(a, edge, outside, inside), Vertex(b, edge, outside, inside), Vertex(c, edge, outside, inside)]);
    }

    /// <summary>Finds the region whose edge best explains the colours of a triangle's three corners.</summary>
    private (int Edge, Color32 Outside, Color32 Inside) FindEdge(int a, int b, int c, Color32 colorA, Color32 colorB, Color32 colorC)
    {
        var regionsA = RegionsOf(a);
        var regionsB = RegionsOf(b);
        var regionsC = RegionsOf(c);
        Span<float> mean = stackalloc float[_shapes.Length];
        for (var i = 0; i < mean.Length; i++)
            mean[i] = (regionsA[i] + regionsB[i] + regionsC[i]) / 3;

        // Remains if no region fits: the triangle then takes the colour of its first corner
        // throughout.
        var best = (Edge: -1, Outside: colorA, Inside: colorA);
        var bestMatches = 0;
        for (var i = _shapes.Length - 1; i > 0; i--)
        {
            // A region with all corners on one side has no border in this triangle.
            if (regionsA[i] > 0 == regionsB[i] > 0 && regionsB[i] > 0 == regionsC[i] > 0)
                continue;

            var own = mean[i];
            // Tries the region as just outside and just inside while the others keep their mean
            // depth, which shows the two colours that meet at its border. The mean is restored for
            // the next candidate.
            mean[i] = -1;
            var outside = ColorOf(mean);
            mean[i] = 1;
            var inside = ColorOf(mean);
            mean[i] = own;
            // Counts the corners whose colour this border explains: with one red corner inside and
            // two white ones outside, red within and white without give 3. On a tie the later
            // shape stays, because the loop runs backwards and a new best needs more matches.
            var matches = Matches(regionsA[i], colorA) + Matches(regionsB[i], colorB) + Matches(regionsC[i], colorC);
            if (outside != inside && matches > bestMatches)
                (best, bestMatches) = ((i, outside, inside), matches);

            int Matches(float depth, Color32 color) => (depth > 0 ? inside : outside) == color ? 1 : 0;
        }

        return best;
    }

    private int Vertex(int point, int edge, Color32 outside, Color32 inside)
    {
        if (_vertices.TryGetValue((point, edge, outside, inside), out var index))
            return index;

        index = _result.Count;
        _vertices.Add((point, edge, outside, inside), index);
        _sources.Add(point);
        _result.Add(new MeshVertex(_surface.Positions[point], _surface.Normals[point], outside)
        {
            Paint = inside,
            Uv2 = new(edge < 0 ? 1 : RegionsOf(point)[edge], 1 - _outline, 0, 0),
        });
        return index;
    }

    private Color32 ColorOf(ReadOnlySpan<float> regions)
    {
        // Later shapes cover earlier ones, so the search starts at the end. The first shape is the
        // ground colour and needs no test.
        for (var i = regions.Length - 1; i > 0; i--)
        {
            if (regions[i] > 0)
                return _shapes[i].Color;
        }

        return _shapes[0].Color;
    }

    private Span<float> RegionsOf(int point) => _regions.AsSpan(point * _shapes.Length, _shapes.Length);
}
