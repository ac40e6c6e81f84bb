using Engine.Rendering;
using Engine.Ui;
using SkiaSharp;

namespace Engine.Desktop;

/// <summary>Decodes bitmap files into textures.</summary>
public sealed class PictureDecoder : IPictureDecoder
{
    private const int LongestSide = 2048;

    /// <summary>
    /// Memory in bytes that a frame needs besides its pixels. It counts because a file of a megabyte can contain a hundred thousand tiny
    /// frames.
    /// </summary>
    private const int BytesPerFrame = 1 << 14;

    public Texture2D? Decode(byte[] file)
    {
        using var data = SKData.CreateCopy(file);
        using var codec = SKCodec.Create(data);
        if (SizeOf(codec) is not { } info)
            return null;

        var pixels = new byte[info.BytesSize];
        return TryDraw(codec, info, pixels, SKCodecOptions.Default) ? ToTexture(info, pixels) : null;
    }

    public MovingPicture? DecodeFrames(byte[] file, long mostBytes)
    {
        using var data = SKData.CreateCopy(file);
        using var codec = SKCodec.Create(data);
        if (SizeOf(codec) is not { } info || codec.FrameInfo is not { Length: > 0 } frames || frames.Length * (info.BytesSize64 + BytesPerFrame) > mostBytes)
            return null;

        var textures = new Texture2D[frames.Length];
        var pixels = new byte[info.BytesSize];
        for (var i = 0; i < frames.Length; i++)
        {
            // A frame is drawn over an earlier one. Mostly that is the previous frame, whose pixels are still in the buffer.
            var prior = frames[i].RequiredFrame;
            if (prior < 0)
                Array.Clear(pixels);
            else if (prior != i - 1)
                CopyRows(textures[prior], pixels);

            if (!TryDraw(codec, info, pixels, new SKCodecOptions(i, prior)))
                return null;

            textures[i] = ToTexture(info, pixels);
        }

        return new MovingPicture(textures, [.. frames.Select(static frame => frame.Duration / 1000f)]);
    }

    /// <summary>
    /// The size of a picture; null if it is too large, because even a small file can describe a picture that fills the memory.
    /// </summary>
    private static SKImageInfo? SizeOf(SKCodec? codec) =>
        codec?.Info is { Width: > 0 and <= LongestSide, Height: > 0 and <= LongestSide } size
            ? new SKImageInfo(size.Width, size.Height, SKColorType.Rgba8888, SKAlphaType.Unpremul)
            : null;

    private static unsafe bool TryDraw(SKCodec codec, SKImageInfo info, byte[] pixels, SKCodecOptions options)
    {
        fixed (byte* target = pixels)
            return codec.GetPixels(info, (nint)target, info.RowBytes, options) == SKCodecResult.Success;
    }

    private static Texture2D ToTexture(SKImageInfo info, byte[] pixels)
    {
        var texture = new Texture2D(info.Width, info.Height) { Filter = TextureFilter.Trilinear };
        texture.SetPixels(0, 0, info.Width, info.Height, pixels, topDown: true);
        texture.IsFinished = true;
        return texture;
    }

    private static void CopyRows(Texture2D texture, byte[] pixels)
    {
        var rowBytes = texture.Width * texture.BytesPerPixel;
        for (var row = 0; row < texture.Height; row++)
            texture.Pixels.Slice((texture.Height - 1 - row) * rowBytes, rowBytes).CopyTo(pixels.AsSpan(row * rowBytes));
    }
}
