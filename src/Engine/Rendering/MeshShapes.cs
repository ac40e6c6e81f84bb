using System.Numerics;

namespace Engine.Rendering;

/// <summary>Simple meshes that code builds.</summary>
public static class MeshShapes
{
    /// <summary>A square of one unit around the origin that faces -Z, towards a camera that looks along +Z.</summary>
    public static Mesh Quad() => Square("Quad", static (x, y) => new Vector3(x - 0.5f, y - 0.5f, 0), -Vector3.UnitZ, 1);

    /// <summary>A flat ground around the origin that faces up.</summary>
    public static Mesh Ground(float width, float depth, int steps = 1) =>
        Square("Ground", (x, y) => new Vector3((x - 0.5f) * width, 0, (y - 0.5f) * depth), Vector3.UnitY, steps);

    private static Mesh Square(string name, Func<float, float, Vector3> place, Vector3 normal, int steps)
    {
        var mesh = new Mesh { Name = name };
        var side = steps + 1;
        mesh.Resize(side * side, steps * steps * 6);
        var vertices = mesh.Vertices;
        for (var i = 0; i < vertices.Length; i++)
        {
            var uv = new Vector2(i % side, i / side) / steps;
            vertices[i] = new MeshVertex(place(uv.X, uv.Y), normal, new Color32(255, 255, 255), uv);
        }

        var indices = mesh.Indices;
        for (var i = 0; i < steps * steps; i++)
        {
            var corner = i / steps * side + i % steps;
            ReadOnlySpan<int> cell = [corner, corner + side, corner + side + 1, corner, corner + side + 1, corner + 1];
            cell.CopyTo(indices[(i * 6)..]);
        }

        mesh.RecalculateBounds();
        return mesh;
    }
}
