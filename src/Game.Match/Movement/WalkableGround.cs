using System.Numerics;
using Engine.Navigation;
using Game.Platform.Geometry;

namespace Game.Match.Movement;

/// <summary>Draws random places on the default ground of a navigation mesh. Its triangles are stored with a running total of their areas.</summary>
internal sealed class WalkableGround
{
    private const int DefaultArea = 0;

    private readonly List<(int Corner, float Total)> _triangles = [];
    private NavigationMesh? _mesh;

    public Vector3 Draw(NavigationMesh mesh, RandomSource random)
    {
        // Each arena has a navigation mesh of its own.
        if (mesh != _mesh)
            Measure(mesh);

        if (_triangles.Count == 0)
            return Vector3.Zero;

        var corner = Find(random.Range(0, _triangles[^1].Total));
        var (x, y) = (random.NextFloat(), random.NextFloat());
        if (x + y > 1)
            (x, y) = (1 - x, 1 - y);

        var (a, b, c) = CornersOf(mesh.Triangulation, corner);
        return a + x * (b - a) + y * (c - a);
    }

    private static (Vector3 A, Vector3 B, Vector3 C) CornersOf(NavigationTriangulation ground, int corner) =>
        (ground.Vertices[ground.Indices[corner]], ground.Vertices[ground.Indices[corner + 1]], ground.Vertices[ground.Indices[corner + 2]]);

    private void Measure(NavigationMesh mesh)
    {
        _mesh = mesh;
        _triangles.Clear();
        var ground = mesh.Triangulation;
        var total = 0f;
        for (var i = 0; i < ground.Areas.Length; i++)
        {
            if (ground.Areas[i] != DefaultArea)
                continue;

            var (a, b, c) = CornersOf(ground, i * 3);
            total += MathF.Abs((b.X - a.X) * (c.Z - a.Z) - (c.X - a.X) * (b.Z - a.Z)) / 2;
            _triangles.Add((i * 3, total));
        }
    }

    /// <summary>Finds the first triangle whose total exceeds a value.</summary>
    private int Find(float value)
    {
        var (low, high) = (0, _triangles.Count - 1);
        while (low < high)
        {
            var middle = (low + high) / 2;
            if (_triangles[middle].Total > value)
                high = middle;
            else
                low = middle + 1;
        }

        return _triangles[low].Corner;
    }
}
