using System.Numerics;
using Engine.Navigation;
using Engine.Rendering;
using Game.Platform.Geometry;

namespace Game.Match.Arena;

/// <summary>Triangulates several outlines as one surface. An outline inside another one is a hole.</summary>
public sealed class CompositeShape(IEnumerable<Vector2[]> shapes, float height = 0)
{
    private readonly Vector2[][] _shapes = [.. shapes];

    public Vector3[] Vertices { get; private set; } = [];

    /// <summary>Three indices for each triangle, clockwise seen from above.</summary>
    public int[] Triangles { get; private set; } = [];

    /// <summary>Returns a mesh that faces up.</summary>
    public Mesh GetMesh()
    {
        Process();
        var mesh = new Mesh { Name = nameof(CompositeShape) };
        mesh.Resize(Vertices.Length, Triangles.Length);
        for (var i = 0; i < Vertices.Length; i++)
            mesh.Vertices[i] = new MeshVertex(Vertices[i], Vector3.UnitY, new Color32(255, 255, 255), Vertices[i].ToVector2());

        Triangles.CopyTo(mesh.Indices);
        mesh.RecalculateBounds();
        return mesh;
    }

    /// <summary>Skips outlines that cross themselves or an earlier one, because their inside is undefined.</summary>
    private void Process()
    {
        List<Vector2[]> valid = [];
        for (var i = 0; i < _shapes.Length; i++)
        {
            var shape = _shapes[i];
            if (shape.Length > 2 && !Cross(shape, shape) && !valid.Exists(other => Cross(shape, other)))
                valid.Add(shape);
            else
                Log.Error($"Shape {i} is left out: an outline has at least three points and crosses neither itself nor another one.");
        }

        var (points, triangles) = OutlineFill.Triangulate(valid);
        Array.Reverse(triangles);
        (Vertices, Triangles) = (Array.ConvertAll(points, point => point.ToVector3(height)), triangles);
    }

    private static bool Cross(Vector2[] one, Vector2[] other)
    {
        for (var i = 0; i < one.Length; i++)
        {
            for (var j = 0; j < other.Length; j++)
            {
                if (LineSegmentsIntersect(one[i], one[(i + 1) % one.Length], other[j], other[(j + 1) % other.Length]))
                    return true;
            }
        }

        return false;
    }

    /// <summary>True if two lines cross; touching does not count.</summary>
    private static bool LineSegmentsIntersect(Vector2 a, Vector2 b, Vector2 c, Vector2 d) =>
        SideOfLine(a, b, c) * SideOfLine(a, b, d) < 0 && SideOfLine(c, d, a) * SideOfLine(c, d, b) < 0;

    private static int SideOfLine(Vector2 a, Vector2 b, Vector2 point) => MathF.Sign((b.X - a.X) * (point.Y - a.Y) - (b.Y - a.Y) * (point.X - a.X));
}
