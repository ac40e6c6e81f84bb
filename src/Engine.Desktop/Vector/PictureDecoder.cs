using Engine.Rendering;
using Engine.Ui;
using SkiaSharp;

namespace Engine.Desktop;

/// <summary>Turns files of pixels into textures.</summary>
public sealed class PictureDecoder : IPictureDecoder
{
    private const int LongestSide = 2048;

    public Texture2D? Decode(byte[] file)
    {
        using var data = SKData.CreateCopy(file);
        using var codec = SKCodec.Create(data);
        // A small file can hold a picture that fills the memory.
        if (codec?.Info is not { Width: > 0 and <= LongestSide, Height: > 0 and <= LongestSide } size)
            return null;

        var info = new SKImageInfo(size.Width, size.Height, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        var pixels = new byte[info.BytesSize];
        unsafe
        {
            fixed (byte* target = pixels)
            {
                if (codec.GetPixels(info, (nint)target) != SKCodecResult.Success)
                    return null;
            }
        }

        var texture = new Texture2D(size.Width, size.Height) { Filter = TextureFilter.Trilinear };
        texture.SetPixels(0, 0, size.Width, size.Height, pixels, topDown: true);
        texture.IsFinished = true;
        return texture;
    }
}
