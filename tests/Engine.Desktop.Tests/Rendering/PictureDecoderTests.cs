/*
 * Checks that encoded pictures decode to upright textures with exact colours, that the frames of a
 * GIF build on one another, and that unusable or oversized input gives null. Still pictures are
 * encoded on the spot, while two tests share one fixed animation. Textures count their rows from
 * the bottom and bitmaps from the top, which decides the rows read here.
 */
using Engine.Rendering;
using SkiaSharp;

namespace Engine.Desktop.Tests.Rendering;

public sealed class PictureDecoderTests
{
    [Theory]
    [InlineData(SKEncodedImageFormat.Png)]
    [InlineData(SKEncodedImageFormat.Webp)]
    public void Pictures_stand_upright_and_keep_their_colours(SKEncodedImageFormat format)
    {
        using var bitmap = new SKBitmap(3, 2, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        bitmap.Erase(new SKColor(10, 20, 30));
        bitmap.SetPixel(0, 0, new SKColor(200, 100, 50, 128));
        var texture = new PictureDecoder().Decode(bitmap.Encode(format, 100).ToArray())!;
        // The marked pixel is in the bitmap's top row, which is row 1 of the texture. Its colour
        // must come back unchanged beside an alpha of 128, so not multiplied by it.
        Assert.Equal((3, 2, new Color32(200, 100, 50, 128), new Color32(10, 20, 30)), (texture.Width, texture.Height, texture.GetPixel(0, 1), texture.GetPixel(0, 0)));
    }

    /// <summary>
    /// The first frame is four by two red pixels. The second turns one pixel green, the third another one blue for its own time only,
    /// and the fourth a third one yellow.
    /// </summary>
    private static readonly byte[] Gif = Convert.FromBase64String(
        "R0lGODlhBAACAJEAAP8AAAD/AAAA////ACH5BAQKAAAALAAAAAAEAAIAAAIFBAgQIFAAIfkEBBQAAAAsAAAAAAEAAQAAAgJMAQAh+QQMHgAAACwBAAAAAQABAAACAlQBACH5BAQoAAAALAIAAAABAAEAAAICXAEAOw==");

    [Fact]
    public void Frames_of_a_GIF_paint_over_earlier_ones()
    {
        var picture = new PictureDecoder().DecodeFrames(Gif, mostBytes: 1 << 20)!;
        Assert.Equal([0.1f, 0.2f, 0.3f, 0.4f], picture.Seconds);
        // Reads the upper row. Blue at column 1 is gone again in the fourth frame, while the green
        // at column 0 stays.
        Assert.Equal(["rrrr", "grrr", "gbrr", "gryr"], picture.Frames.Select(static frame => string.Concat(Enumerable.Range(0, 4).Select(x => NameOf(frame.GetPixel(x, 1))))));
        Assert.All(picture.Frames, static frame => Assert.Equal(new Color32(255, 0, 0), frame.GetPixel(1, 0)));

        static char NameOf(Color32 color) => (color.R, color.G, color.B) switch { (255, 0, 0) => 'r', (0, 255, 0) => 'g', (0, 0, 255) => 'b', (255, 255, 0) => 'y', _ => '?' };
    }

    [Fact]
    public void A_GIF_that_is_broken_or_takes_too_much_has_no_frames()
    {
        var decoder = new PictureDecoder();
        // Four frames of 4 by 2 pixels with four bytes each come to 128 bytes, more than the 100
        // allowed.
        Assert.Null(decoder.DecodeFrames(Gif, mostBytes: 100));
        Assert.Null(decoder.DecodeFrames(Gif[..40], mostBytes: 1 << 20));
        Assert.Null(decoder.DecodeFrames("GIF89a"u8.ToArray(), mostBytes: 1 << 20));
    }

    [Fact]
    public void What_is_no_picture_or_a_huge_one_is_none()
    {
        // Only 3000 pixels in all, so it must be refused for the length of its side and not for
        // its area.
        using var huge = new SKBitmap(3000, 1);
        var decoder = new PictureDecoder();
        Assert.Null(decoder.Decode(huge.Encode(SKEncodedImageFormat.Png, 100).ToArray()));
        Assert.Null(decoder.Decode("<html></html>"u8.ToArray()));
        Assert.Null(decoder.Decode([]));
    }
}
