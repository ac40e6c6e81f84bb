/*
 * Uploads rows into a buffer and exposes it as a buffer texture, which lets shaders fetch instance
 * or bone data by index; Write replaces the content and Bind attaches it to a unit.
 */
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Engine.Desktop;

/// <summary>A buffer that is rewritten every frame and that shaders read as rows of four floats.</summary>
internal sealed class GlRowBuffer(GL gl)
{
    private readonly uint _buffer = gl.GenBuffer();
    private readonly uint _texture = gl.GenTexture();

    public void Write<T>(ReadOnlySpan<T> rows) where T : unmanaged
    {
        gl.BindBuffer(BufferTargetARB.TextureBuffer, _buffer);
        // An empty frame still reserves 16 bytes, one row of four floats, so the texture has
        // storage behind it.
        if (rows.IsEmpty)
            gl.BufferData(BufferTargetARB.TextureBuffer, 16, ReadOnlySpan<byte>.Empty, BufferUsageARB.StreamDraw);
        else
            gl.BufferData(BufferTargetARB.TextureBuffer, MemoryMarshal.AsBytes(rows), BufferUsageARB.StreamDraw);
    }

    public void Bind(int unit)
    {
        gl.ActiveTexture(TextureUnit.Texture0 + unit);
        gl.BindTexture(TextureTarget.TextureBuffer, _texture);
        gl.TexBuffer(TextureTarget.TextureBuffer, SizedInternalFormat.Rgba32f, _buffer);
    }
}
