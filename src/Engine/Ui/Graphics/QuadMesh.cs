using System.Numerics;
using Engine.Rendering;

namespace Engine.Ui;

/// <summary>The quads of one graphic in local space, with four vertices each: bottom left, top left, top right, bottom right.</summary>
public sealed class QuadMesh
{
    private MeshVertex[] _vertices = new MeshVertex[4];

    public int VertexCount { get; private set; }

    /// <summary>All vertices; colours are in <see cref="MeshVertex.Color"/>.</summary>
    public Span<MeshVertex> Vertices => _vertices.AsSpan(0, VertexCount);

    public void Clear() => VertexCount = 0;

    /// <summary>Adds quads and returns their vertices, which the caller fills.</summary>
    public Span<MeshVertex> Add(int quads = 1)
    {
        var first = VertexCount;
        VertexCount += quads * 4;
        if (VertexCount > _vertices.Length)
            Array.Resize(ref _vertices, Math.Max(VertexCount, _vertices.Length * 2));

        var added = _vertices.AsSpan(first, quads * 4);
        added.Clear();
        return added;
    }

    /// <summary>Inserts quads before all others, so that they are drawn below them, and returns their vertices.</summary>
    public Span<MeshVertex> InsertFirst(int quads)
    {
        var count = VertexCount;
        Add(quads);
        _vertices.AsSpan(0, count).CopyTo(_vertices.AsSpan(quads * 4));
        return _vertices.AsSpan(0, quads * 4);
    }

    /// <summary>Adds a part of a texture.</summary>
    /// <param name="place">The rectangle on the canvas.</param>
    /// <param name="part">The part of the texture, from 0 to 1.</param>
    /// <param name="color">The tint.</param>
    /// <param name="sprite">The whole sprite that contains the part; materials can move the picture inside it.</param>
    public void AddPicture(Rect place, Rect part, Color32 color, Rect sprite)
    {
        var quad = Add();
        SetCorners(quad, place, part);
        foreach (ref var vertex in quad)
        {
            vertex.Color = color;
            vertex.Normal = new Vector3(QuadKind.Picture, 0, 0);
            vertex.Uv2 = new Vector4(sprite.Min, sprite.Width, sprite.Height);
        }
    }

    /// <summary>Replaces the content of a mesh by these quads.</summary>
    public void CopyTo(Mesh mesh)
    {
        mesh.Resize(VertexCount, VertexCount / 4 * 6);
        Vertices.CopyTo(mesh.Vertices);
        var indices = mesh.Indices;
        for (var (corner, i) = (0, 0); corner < VertexCount; corner += 4)
        {
            foreach (var step in (ReadOnlySpan<int>)[0, 1, 2, 0, 2, 3])
                indices[i++] = corner + step;
        }

        mesh.RecalculateBounds();
    }

    /// <summary>Sets positions and texture coordinates of one quad.</summary>
    public static void SetCorners(Span<MeshVertex> quad, Rect place, Rect uv)
    {
        quad[0].Position = new Vector3(place.X, place.Y, 0);
        quad[1].Position = new Vector3(place.X, place.Y + place.Height, 0);
        quad[2].Position = new Vector3(place.X + place.Width, place.Y + place.Height, 0);
        quad[3].Position = new Vector3(place.X + place.Width, place.Y, 0);
        quad[0].Uv = new Vector2(uv.X, uv.Y);
        quad[1].Uv = new Vector2(uv.X, uv.Y + uv.Height);
        quad[2].Uv = new Vector2(uv.X + uv.Width, uv.Y + uv.Height);
        quad[3].Uv = new Vector2(uv.X + uv.Width, uv.Y);
    }
}
