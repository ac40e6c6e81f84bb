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

    /// <summary>A flat piece of a disc, or of a ring, with a radius of one around the origin; it opens towards +Z and faces up.</summary>
    /// <param name="angle">How far it opens, in degrees.</param>
    /// <param name="inner">Where the ring begins; 0 for a whole disc. Its blend shape "Width" widens a ring inwards, by 1 at full weight.</param>
    /// <param name="steps">The number of straight pieces that make the arc.</param>
    /// <remarks>The texture lies over the whole disc; X of the second texture place grows from 0 in the middle to 1 at the rim.</remarks>
    public static Mesh Sector(float angle = 360, float inner = 0, int steps = 48)
    {
        var mesh = new Mesh { Name = "Sector" };
        mesh.Resize((steps + 1) * 2, steps * 6);
        var vertices = mesh.Vertices;
        var widening = new Vector3[vertices.Length];
        for (var i = 0; i < vertices.Length; i++)
        {
            var (sin, cos) = MathF.SinCos((i / 2 / (float)steps - 0.5f) * angle * (MathF.PI / 180));
            var away = i % 2 == 0 ? inner : 1;
            var place = new Vector2(sin, cos) * away;
            vertices[i] = new MeshVertex(new Vector3(place.X, 0, place.Y), Vector3.UnitY, new Color32(255, 255, 255), place * 0.5f + new Vector2(0.5f))
            {
                Uv2 = new Vector4(away, 0, 0, 0),
            };
            if (i % 2 == 0)
                widening[i] = new Vector3(-sin, 0, -cos);
        }

        for (var i = 0; i < steps; i++)
        {
            ReadOnlySpan<int> piece = [i * 2, i * 2 + 1, i * 2 + 3, i * 2, i * 2 + 3, i * 2 + 2];
            piece.CopyTo(mesh.Indices[(i * 6)..]);
        }

        if (inner > 0)
            mesh.BlendShapes.Add(new BlendShape("Width", widening));

        mesh.RecalculateBounds();
        return mesh;
    }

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
