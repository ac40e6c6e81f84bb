/*
 * Gathers quads in arrays that grow and are reused, then copies them into one dynamic mesh. A
 * rebuild calls Begin, then Add for the graphics in drawing order, then End; Mesh keeps its former
 * content until End copies the new one. Add moves a graphic's quads into canvas space, cuts them
 * where a clip rectangle requires it, and appends to the last batch or opens another. Batches are
 * pooled, and End turns their first indices into sub-meshes.
 */
using System.Numerics;
using Engine.Rendering;

namespace Engine.Ui;

/// <summary>Combines the quads of many graphics into one mesh, with a new sub-mesh for each change of material or texture.</summary>
internal sealed class CanvasMesh
{
    private readonly List<CanvasBatch> _pool = [];
    /// <summary>
    /// A live view on the pool: the same object serves all rebuilds, and its count drops to zero at
    /// Begin.
    /// </summary>
    private readonly BatchList _batches;
    private MeshVertex[] _vertices = new MeshVertex[256];
    private int[] _indices = new int[384];
    private int _vertexCount;
    private int _indexCount;
    private int _batchCount;

    /// <summary>The number of batches that may still refer to textures, including those of the previous content.</summary>
    private int _holding;

    public CanvasMesh() => _batches = new BatchList(this);

    public Mesh Mesh { get; } = new() { IsDynamic = true };
    public IReadOnlyList<CanvasBatch> Batches => _batches;

    public void Begin() => (_vertexCount, _indexCount, _batchCount) = (0, 0, 0);

    /// <summary>
    /// The clip rectangle is in canvas space, as quads are compared with it after their
    /// transformation. The source must hold whole quads of four vertices.
    /// </summary>
    public void Add(Graphic graphic, in Matrix4x4 toCanvas, float alpha, Rect? clip, in MaskOutline outline)
    {
        var source = graphic.Mesh.Vertices;
        // Room is made before any span is taken, because growing replaces the arrays and a span
        // would still point into the old one.
        Reserve(source.Length);
        OpenBatch(graphic, outline);
        for (var i = 0; i < source.Length; i += 4)
        {
            // The quad is written right behind the vertices in use but counts only once AddFan
            // advances _vertexCount. A quad that is clipped away is thus overwritten by the next
            // one.
            var quad = _vertices.AsSpan(_vertexCount, 4);
            source.Slice(i, 4).CopyTo(quad);
            Place(quad, toCanvas, alpha);
            if (clip is { } visible && !IsInside(quad, visible))
                AddClipped(quad, visible);
            else
                AddFan(4);
        }
    }

    public void End()
    {
        Mesh.Resize(_vertexCount, _indexCount);
        _vertices.AsSpan(0, _vertexCount).CopyTo(Mesh.Vertices);
        _indices.AsSpan(0, _indexCount).CopyTo(Mesh.Indices);
        Mesh.SubMeshCount = Math.Max(1, _batchCount);
        for (var i = 0; i < _batchCount; i++)
        {
            // A batch ends where the next begins: first indices 0, 12 and 30 with 36 indices in
            // total give lengths 12, 18 and 6.
            var end = i + 1 < _batchCount ? _pool[i + 1].FirstIndex : _indexCount;
            Mesh.SetSubMesh(i, new SubMesh(_pool[i].FirstIndex, end - _pool[i].FirstIndex));
        }

        // Batches below _batchCount were begun anew in this rebuild. Those above it were used only
        // by the previous content and would otherwise keep its textures referenced.
        for (var i = _batchCount; i < _holding; i++)
            _pool[i].Release();

        _holding = _batchCount;
    }

    /// <summary>Removes all quads and references to textures.</summary>
    public void Clear()
    {
        Begin();
        End();
    }

    private void Reserve(int sourceVertices)
    {
        // A quad that is cut by four edges has up to eight corners and six triangles.
        var (vertices, indices) = (_vertexCount + sourceVertices * 2, _indexCount + sourceVertices / 4 * 18);
        // At least doubling keeps reallocations rare while a canvas grows.
        if (vertices > _vertices.Length)
            Array.Resize(ref _vertices, Math.Max(vertices, _vertices.Length * 2));
        if (indices > _indices.Length)
            Array.Resize(ref _indices, Math.Max(indices, _indices.Length * 2));
    }

    private void OpenBatch(Graphic graphic, in MaskOutline outline)
    {
        var material = graphic.DrawnMaterial;
        var texture = graphic.MainTexture;
        // Only the last batch can be joined, since a sub-mesh is one unbroken range of indices.
        if (_batchCount > 0 && _pool[_batchCount - 1].Fits(material, outline) && _pool[_batchCount - 1].TryShow(texture))
            return;

        if (_batchCount == _pool.Count)
            _pool.Add(new CanvasBatch());

        var batch = _pool[_batchCount++];
        batch.Begin(material, outline, _indexCount);
        batch.TryShow(texture);
    }

    private static void Place(Span<MeshVertex> quad, in Matrix4x4 toCanvas, float alpha)
    {
        foreach (ref var vertex in quad)
        {
            vertex.Position = Vector3.Transform(vertex.Position, toCanvas);
            // The product is cut to a whole byte, so an alpha of 0.5 turns 255 into 127.
            if (alpha < 1)
            {
                vertex.Color = vertex.Color with { A = (byte)(vertex.Color.A * alpha) };
                vertex.Paint = vertex.Paint with { A = (byte)(vertex.Paint.A * alpha) };
            }
        }
    }

    private static bool IsInside(ReadOnlySpan<MeshVertex> quad, Rect visible)
    {
        foreach (ref readonly var vertex in quad)
        {
            if (vertex.Position.X < visible.X || vertex.Position.Y < visible.Y
                || vertex.Position.X > visible.X + visible.Width || vertex.Position.Y > visible.Y + visible.Height)
                return false;
        }

        return true;
    }

    private void AddClipped(ReadOnlySpan<MeshVertex> quad, Rect visible)
    {
        Span<MeshVertex> first = stackalloc MeshVertex[12];
        Span<MeshVertex> second = stackalloc MeshVertex[12];
        quad.CopyTo(first);
        var count = QuadClipper.Cut(first, 4, second, Vector2.UnitX, visible.X);
        // Cut keeps what lies at or beyond a distance, so the upper edges use negated values: with
        // X 10 and width 100, x <= 110 becomes -x >= -110. The buffers swap roles at each cut, and
        // after four the result is back in the first.
        count = QuadClipper.Cut(second, count, first, -Vector2.UnitX, -visible.X - visible.Width);
        count = QuadClipper.Cut(first, count, second, Vector2.UnitY, visible.Y);
        count = QuadClipper.Cut(second, count, first, -Vector2.UnitY, -visible.Y - visible.Height);
        if (count < 3)
            return;

        first[..count].CopyTo(_vertices.AsSpan(_vertexCount));
        AddFan(count);
    }

    private void AddFan(int corners)
    {
        // All triangles share the first corner, which suits convex shapes only. Four corners give
        // 0-1-2 and 0-2-3, five give three triangles.
        for (var i = 2; i < corners; i++)
        {
            _indices[_indexCount++] = _vertexCount;
            _indices[_indexCount++] = _vertexCount + i - 1;
            _indices[_indexCount++] = _vertexCount + i;
        }

        _vertexCount += corners;
    }

    /// <summary>The batches in use; the pool may contain more.</summary>
    private sealed class BatchList(CanvasMesh mesh) : IReadOnlyList<CanvasBatch>
    {
        public int Count => mesh._batchCount;
        public CanvasBatch this[int index] => mesh._pool[index];
        public IEnumerator<CanvasBatch> GetEnumerator() => mesh._pool.Take(mesh._batchCount).GetEnumerator();
        System.Collections.IEnumerator System.Collections.IEnumerable.GetEnumerator() => GetEnumerator();
    }
}
