using System.Numerics;

namespace Engine.Rendering;

/// <summary>
/// Vertices and triangles in memory, which may change every frame. The vertices of a triangle run clockwise seen from the front.
/// </summary>
public sealed class Mesh : GraphicsResource, IMeshSource
{
    private MeshVertex[] _vertices = [];
    private int[] _indices = [];
    private SubMesh[] _subMeshes = [default];
    private int _subMeshCount = 1;

    Mesh IMeshSource.Mesh => this;

    public int VertexCount { get; private set; }

    public int IndexCount { get; private set; }

    /// <summary>The vertices; call <see cref="GraphicsResource.Changed"/> after writing to them.</summary>
    public Span<MeshVertex> Vertices => _vertices.AsSpan(0, VertexCount);

    /// <summary>Three indices per triangle, over all sub-meshes; call <see cref="GraphicsResource.Changed"/> after writing to them.</summary>
    public Span<int> Indices => _indices.AsSpan(0, IndexCount);

    public ReadOnlySpan<SubMesh> SubMeshes => _subMeshes.AsSpan(0, _subMeshCount);

    public int SubMeshCount
    {
        get => _subMeshCount;
        set
        {
            if (value > _subMeshes.Length)
                Array.Resize(ref _subMeshes, Math.Max(value, _subMeshes.Length * 2));

            for (var i = _subMeshCount; i < value; i++)
                _subMeshes[i] = default;

            _subMeshCount = Math.Max(1, value);
        }
    }

    /// <summary>One entry per vertex for a skinned mesh, otherwise empty.</summary>
    public BoneWeights[] BoneWeights { get; set; } = [];

    /// <summary>For each bone, the matrix from the mesh to the bone's space in the rest pose.</summary>
    public Matrix4x4[] BindPoses { get; set; } = [];

    public List<BlendShape> BlendShapes { get; } = [];

    public Bounds Bounds { get; set; }

    /// <summary>The next lower level of detail, for shadows and small objects; null if there is none.</summary>
    public Mesh? Simpler { get; set; }

    /// <summary>
    /// Whether the mesh is rewritten frequently. The bounds of a renderer with a static mesh may be cached while it does not move.
    /// </summary>
    public bool IsDynamic { get; set; }

    /// <summary>Sets the number of vertices and indices, in one sub-mesh. Existing content stays, and memory never shrinks.</summary>
    public void Resize(int vertexCount, int indexCount)
    {
        if (vertexCount > _vertices.Length)
            Array.Resize(ref _vertices, Math.Max(vertexCount, _vertices.Length * 2));
        if (indexCount > _indices.Length)
            Array.Resize(ref _indices, Math.Max(indexCount, _indices.Length * 2));

        VertexCount = vertexCount;
        IndexCount = indexCount;
        SubMeshCount = 1;
        _subMeshes[0] = new SubMesh(0, indexCount);
        Changed();
    }

    public void SetSubMesh(int index, SubMesh subMesh) => _subMeshes[index] = subMesh;

    /// <summary>Replaces the vertices' positions and computes the bounds; new vertices are white and face up.</summary>
    public void SetPositions(ReadOnlySpan<Vector3> positions)
    {
        if (positions.Length > _vertices.Length)
            Array.Resize(ref _vertices, positions.Length);

        for (var i = VertexCount; i < positions.Length; i++)
            _vertices[i] = new MeshVertex(default, Vector3.UnitY, new Color32(255, 255, 255));

        VertexCount = positions.Length;
        for (var i = 0; i < positions.Length; i++)
            _vertices[i].Position = positions[i];

        RecalculateBounds();
        Changed();
    }

    public void SetColors(ReadOnlySpan<Color32> colors)
    {
        for (var i = 0; i < colors.Length; i++)
            _vertices[i].Color = colors[i];
        Changed();
    }

    public void SetUvs(ReadOnlySpan<Vector2> uvs)
    {
        for (var i = 0; i < uvs.Length; i++)
            _vertices[i].Uv = uvs[i];
        Changed();
    }

    /// <summary>Replaces the triangles of one sub-mesh; the other sub-meshes stay.</summary>
    public void SetTriangles(ReadOnlySpan<int> triangles, int subMesh = 0)
    {
        if (subMesh >= SubMeshCount)
            SubMeshCount = subMesh + 1;

        var old = _subMeshes[subMesh];
        var count = IndexCount - old.IndexCount + triangles.Length;
        if (count > _indices.Length)
            Array.Resize(ref _indices, count);

        Array.Copy(_indices, old.FirstIndex + old.IndexCount, _indices, old.FirstIndex, IndexCount - old.FirstIndex - old.IndexCount);
        for (var i = 0; i < _subMeshCount; i++)
        {
            if (_subMeshes[i].FirstIndex > old.FirstIndex)
                _subMeshes[i] = _subMeshes[i] with { FirstIndex = _subMeshes[i].FirstIndex - old.IndexCount };
        }

        triangles.CopyTo(_indices.AsSpan(count - triangles.Length));
        _subMeshes[subMesh] = new SubMesh(count - triangles.Length, triangles.Length);
        IndexCount = count;
        Changed();
    }

    public void Clear()
    {
        Resize(0, 0);
        Bounds = default;
    }

    public void RecalculateBounds()
    {
        if (VertexCount == 0)
        {
            Bounds = default;
            return;
        }

        var min = _vertices[0].Position;
        var max = min;
        foreach (ref readonly var vertex in Vertices)
        {
            min = Vector3.Min(min, vertex.Position);
            max = Vector3.Max(max, vertex.Position);
        }

        Bounds = Bounds.FromMinMax(min, max);
    }
}
