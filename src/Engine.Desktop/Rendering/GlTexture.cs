/*
 * Keeps a device texture in step with the pixels of a Texture2D by comparing version numbers. Bind
 * uploads a changed texture at once, while Prepare spreads the upload over several calls, a few
 * rows each time. Both set the sampling, then go through Copy, which allocates storage if needed,
 * and end in Finish, which makes the mipmaps and records the version. All the private steps work
 * on the texture bound last, so binding has to come first.
 */
using Engine.Rendering;
using Silk.NET.OpenGL;

namespace Engine.Desktop;

/// <summary>The device's copy of a texture whose pixels the program writes.</summary>
internal sealed unsafe class GlTexture(GL gl) : IDisposable
{
    private readonly uint _texture = gl.GenTexture();
    /// <summary>
    /// Stays negative until a first upload is complete.
    /// </summary>
    private int _version = -1;
    /// <summary>
    /// The height of the allocated storage, 0 before there is any.
    /// </summary>
    private int _height;
    /// <summary>
    /// The first row that Prepare has not copied yet.
    /// </summary>
    private int _preparedRows;
    private (TextureFilter, TextureWrap)? _sampling;

    public void Bind(int unit, Texture2D texture)
    {
        gl.ActiveTexture(TextureUnit.Texture0 + unit);
        gl.BindTexture(TextureTarget.Texture2D, _texture);
        SetSampling(texture);
        if (_version != texture.Version)
            Upload(texture);
    }

    /// <summary>Uploads the next rows of a texture that is not displayed yet; true once it is complete.</summary>
    public bool Prepare(Texture2D texture, int mostBytes)
    {
        if (_version == texture.Version)
            return true;

        gl.ActiveTexture(TextureUnit.Texture0 + GlProgram.SpareUnit);
        gl.BindTexture(TextureTarget.Texture2D, _texture);
        SetSampling(texture);
        // At least one row is copied, so the work advances even if a row exceeds the limit. With a
        // width of 256, 4 bytes per pixel and a limit of 10000, it is 10000 / 1024 = 9 rows.
        var end = Math.Min(texture.Height, _preparedRows + Math.Max(1, mostBytes / (texture.Width * texture.BytesPerPixel)));
        Copy(texture, (0, _preparedRows, texture.Width, end));
        _preparedRows = end;
        if (end < texture.Height)
            return false;

        Finish(texture);
        return true;
    }

    public void Dispose() => gl.DeleteTexture(_texture);

    /// <summary>Must run before the upload, because drivers reserve memory for mipmaps unless the settings exclude them.</summary>
    private void SetSampling(Texture2D texture)
    {
        if (_sampling == (texture.Filter, texture.Wrap))
            return;

        _sampling = (texture.Filter, texture.Wrap);
        GlSampling.Apply(gl, texture.Filter, texture.Wrap, hasSmallerCopies: true);
    }

    private void Upload(Texture2D texture)
    {
        var area = texture.ChangedArea;
        // An EndY of 0 means that no changed area is known. A first upload is also whole, even
        // after some calls of Prepare, except for an atlas, where the changed area is enough.
        var isWhole = area.EndY == 0 || (_version < 0 && !texture.IsAtlas);
        Copy(texture, isWhole ? (0, 0, texture.Width, texture.Height) : area);
        Finish(texture);
    }

    private void Copy(Texture2D texture, (int X, int Y, int EndX, int EndY) area)
    {
        var (storage, format, type) = texture.Format switch
        {
            TextureFormat.Vector4 => (InternalFormat.Rgba32f, PixelFormat.Rgba, PixelType.Float),
            TextureFormat.Single8 => (InternalFormat.R8, PixelFormat.Red, PixelType.UnsignedByte),
            _ => (InternalFormat.Rgba8, PixelFormat.Rgba, PixelType.UnsignedByte),
        };
        // Rows of one byte per pixel need not be a multiple of four bytes long, which OpenGL
        // expects by default.
        gl.PixelStore(PixelStoreParameter.UnpackAlignment, 1);
        // Only the height is compared, so the width and format must stay the same for the life of
        // this object.
        if (_height != texture.Height)
            Allocate(texture, storage, format, type);

        fixed (byte* pixels = texture.Pixels)
        {
            // Tells OpenGL how far apart the rows of a partial area lie. With a width of 256 and 4
            // bytes per pixel, an area at (10, 2) starts at byte (2 * 256 + 10) * 4 = 2088.
            gl.PixelStore(PixelStoreParameter.UnpackRowLength, texture.Width);
            gl.TexSubImage2D(
                TextureTarget.Texture2D, 0, area.X, area.Y, (uint)(area.EndX - area.X), (uint)(area.EndY - area.Y), format, type,
                pixels + (area.Y * texture.Width + area.X) * texture.BytesPerPixel);
            // Back to tightly packed rows; the narrower mipmaps uploaded in Finish would otherwise
            // be read with the wrong row length.
            gl.PixelStore(PixelStoreParameter.UnpackRowLength, 0);
        }
    }

    private void Finish(Texture2D texture)
    {
        // Mipmaps come after the full picture is uploaded and before the pixels are forgotten,
        // because SmallerCopies reads them.
        if (texture.Filter == TextureFilter.Trilinear)
        {
            if (texture.IsCutOut)
                UploadSmallerCopies(texture);
            else
                gl.GenerateMipmap(TextureTarget.Texture2D);
        }

        _version = texture.Version;
        texture.ForgetChangedArea();
        if (texture.IsFinished)
            texture.ForgetPixels();
    }

    private void Allocate(Texture2D texture, InternalFormat storage, PixelFormat format, PixelType type)
    {
        _height = texture.Height;
        gl.TexImage2D(TextureTarget.Texture2D, 0, storage, (uint)texture.Width, (uint)texture.Height, 0, format, type, null);
        if (texture.Format == TextureFormat.Single8)
            ReadAsCoverage();
    }

    /// <summary>
    /// Uploads mipmaps computed by <see cref="SmallerCopies"/>; the driver's own would mix the colour of transparent pixels into the edges.
    /// </summary>
    private void UploadSmallerCopies(Texture2D texture)
    {
        var copies = SmallerCopies.Of(texture);
        for (var level = 1; level <= copies.Length; level++)
        {
            // Halves the size just as SmallerCopies does: 64x32 gives 32x16, 16x8, 8x4 and 4x2.
            var (width, height) = ((uint)(texture.Width >> level), (uint)(texture.Height >> level));
            fixed (Color32* pixels = copies[level - 1])
                gl.TexImage2D(TextureTarget.Texture2D, level, InternalFormat.Rgba8, width, height, 0, PixelFormat.Rgba, PixelType.UnsignedByte, pixels);
        }

        // The levels stop before 1x1. Without this limit OpenGL would treat the texture as
        // incomplete.
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMaxLevel, copies.Length);
    }

    private void ReadAsCoverage()
    {
        // Shaders read white with the stored byte as alpha: 255 becomes (1, 1, 1, 1) and 0 becomes
        // (1, 1, 1, 0).
        ReadOnlySpan<int> swizzle = [(int)GLEnum.One, (int)GLEnum.One, (int)GLEnum.One, (int)GLEnum.Red];
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureSwizzleRgba, swizzle);
    }
}
