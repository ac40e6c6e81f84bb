/*
 * Holds the vertex array and buffers of one mesh in OpenGL. The constructor describes the layout
 * of the vertices once; Bind then selects the array before each draw and uploads only when the
 * mesh's version has changed. Bone data has a buffer of its own, and _bones stays 0 for a mesh
 * without it. Every method needs the GL context to be current.
 */
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Engine.Rendering;
using Silk.NET.OpenGL;

namespace Engine.Desktop;

/// <summary>The device's copy of a mesh.</summary>
internal sealed unsafe class GlMesh : IDisposable
{
    private readonly GL _gl;
    private readonly uint _array;
    private readonly uint _vertices;
    private readonly uint _indices;
    private readonly uint _bones;
    /// <summary>
    /// The version uploaded last. A mesh must not itself start at -1, or its first Bind would
    /// upload nothing.
    /// </summary>
    private int _version = -1;
    private nuint _vertexBytes;
    private nuint _indexBytes;

    public GlMesh(GL gl, bool hasBones)
    {
        _gl = gl;
        _array = gl.GenVertexArray();
        _vertices = gl.GenBuffer();
        _indices = gl.GenBuffer();
        gl.BindVertexArray(_array);
        // The vertex array stores this binding, so the array must be bound first. The binding of
        // ArrayBuffer is instead read by each VertexAttribPointer, so _vertices must be bound
        // before the attributes are described.
        gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, _indices);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, _vertices);
        Attribute(0, 3, nameof(MeshVertex.Position));
        Attribute(1, 3, nameof(MeshVertex.Normal));
        Attribute(2, 4, nameof(MeshVertex.Color), VertexAttribPointerType.UnsignedByte);
        Attribute(3, 4, nameof(MeshVertex.Paint), VertexAttribPointerType.UnsignedByte);
        Attribute(4, 2, nameof(MeshVertex.Uv));
        Attribute(5, 4, nameof(MeshVertex.Uv2));
        if (!hasBones)
            return;

        _bones = gl.GenBuffer();
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, _bones);
        // Each vertex has 8 bytes here: the shader gets the first four as numbers from 0 to 255,
        // the last four as fractions where 255 is 1.
        gl.VertexAttribPointer(6, 4, VertexAttribPointerType.UnsignedByte, false, 8, (void*)0);
        gl.VertexAttribPointer(7, 4, VertexAttribPointerType.UnsignedByte, true, 8, (void*)4);
        gl.EnableVertexAttribArray(6);
        gl.EnableVertexAttribArray(7);
    }

    /// <summary>Uploads changes of the mesh and binds its buffers for drawing.</summary>
    public void Bind(Mesh mesh)
    {
        _gl.BindVertexArray(_array);
        if (_version == mesh.Version)
            return;

        _version = mesh.Version;
        var usage = mesh.IsDynamic ? BufferUsageARB.StreamDraw : BufferUsageARB.StaticDraw;
        Write(BufferTargetARB.ArrayBuffer, _vertices, MemoryMarshal.AsBytes(mesh.Vertices), usage, ref _vertexBytes);
        Write(BufferTargetARB.ElementArrayBuffer, _indices, MemoryMarshal.AsBytes(mesh.Indices), usage, ref _indexBytes);
        if (_bones == 0)
            return;

        // Not kept, because static data is allocated to its exact size on each upload.
        nuint boneBytes = 0;
        Write(BufferTargetARB.ArrayBuffer, _bones, MemoryMarshal.AsBytes(mesh.BoneWeights.AsSpan()), BufferUsageARB.StaticDraw, ref boneBytes);
    }

    public void Dispose()
    {
        _gl.DeleteVertexArray(_array);
        _gl.DeleteBuffer(_vertices);
        _gl.DeleteBuffer(_indices);
        if (_bones != 0)
            _gl.DeleteBuffer(_bones);
    }

    /// <summary>
    /// Dynamic buffers only grow. At a capacity of 1000 bytes, 600 bytes get a new allocation of
    /// 1000 and fill its start, while 1200 bytes raise the capacity to 1200.
    /// </summary>
    private void Write(BufferTargetARB target, uint buffer, ReadOnlySpan<byte> bytes, BufferUsageARB usage, ref nuint capacity)
    {
        _gl.BindBuffer(target, buffer);
        if ((nuint)bytes.Length > capacity || usage == BufferUsageARB.StaticDraw)
        {
            capacity = (nuint)bytes.Length;
            _gl.BufferData(target, bytes, usage);
            return;
        }

        // A new allocation lets the device continue to read the old content.
        _gl.BufferData(target, capacity, null, usage);
        _gl.BufferSubData(target, 0, bytes);
    }

    private void Attribute(uint index, int count, string field, VertexAttribPointerType type = VertexAttribPointerType.Float)
    {
        // Bytes are normalised to 0 to 1. Vertices are uploaded as they lie in memory, so the
        // marshalled offsets must equal those in memory.
        _gl.VertexAttribPointer(
            index, count, type, type == VertexAttribPointerType.UnsignedByte, (uint)Unsafe.SizeOf<MeshVertex>(), Marshal.OffsetOf<MeshVertex>(field));
        _gl.EnableVertexAttribArray(index);
    }
}
