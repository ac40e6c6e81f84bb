using Engine.Rendering;
using Silk.NET.OpenGL;

namespace Engine.Desktop;

/// <summary>The device's copy of a texture whose pixels the program writes.</summary>
internal sealed unsafe class GlTexture(GL gl) : IDisposable
{
    private readonly uint _texture = gl.GenTexture();
    private int _version = -1;
    private (TextureFilter, TextureWrap)? _sampling;

    public void Bind(int unit, Texture2D texture)
    {
        gl.ActiveTexture(TextureUnit.Texture0 + unit);
        gl.BindTexture(TextureTarget.Texture2D, _texture);
        if (_version != texture.Version)
            Upload(texture);
        if (_sampling != (texture.Filter, texture.Wrap))
        {
            _sampling = (texture.Filter, texture.Wrap);
            GlSampling.Apply(gl, texture.Filter, texture.Wrap, hasSmallerCopies: true);
        }
    }

    public void Dispose() => gl.DeleteTexture(_texture);

    private void Upload(Texture2D texture)
    {
        var (storage, format, type) = texture.Format switch
        {
            TextureFormat.Vector4 => (InternalFormat.Rgba32f, PixelFormat.Rgba, PixelType.Float),
            TextureFormat.Single8 => (InternalFormat.R8, PixelFormat.Red, PixelType.UnsignedByte),
            _ => (InternalFormat.Rgba8, PixelFormat.Rgba, PixelType.UnsignedByte),
        };
        var (first, end) = texture.ChangedRows;
        gl.PixelStore(PixelStoreParameter.UnpackAlignment, 1);
        fixed (byte* pixels = texture.Pixels)
        {
            if (_version < 0)
            {
                gl.TexImage2D(
                    TextureTarget.Texture2D, 0, storage,
                    (uint)texture.Width, (uint)texture.Height, 0, format, type, pixels);
                if (texture.Format == TextureFormat.Single8)
                    ReadAsCoverage();
            }
            else
            {
                if (end == 0)
                    end = texture.Height;

                gl.TexSubImage2D(
                    TextureTarget.Texture2D, 0, 0, first, (uint)texture.Width, (uint)(end - first), format, type,
                    pixels + first * texture.Width * texture.BytesPerPixel);
            }
        }

        if (texture.Filter == TextureFilter.Trilinear)
            gl.GenerateMipmap(TextureTarget.Texture2D);

        _version = texture.Version;
        texture.ForgetChangedRows();
    }

    private void ReadAsCoverage()
    {
        ReadOnlySpan<int> swizzle = [(int)GLEnum.One, (int)GLEnum.One, (int)GLEnum.One, (int)GLEnum.Red];
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureSwizzleRgba, swizzle);
    }
}
