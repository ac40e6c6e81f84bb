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
        Assert.Equal((3, 2, new Color32(200, 100, 50, 128), new Color32(10, 20, 30)), (texture.Width, texture.Height, texture.GetPixel(0, 1), texture.GetPixel(0, 0)));
    }

    [Fact]
    public void What_is_no_picture_or_a_huge_one_is_none()
    {
        using var huge = new SKBitmap(3000, 1);
        var decoder = new PictureDecoder();
        Assert.Null(decoder.Decode(huge.Encode(SKEncodedImageFormat.Png, 100).ToArray()));
        Assert.Null(decoder.Decode("<html></html>"u8.ToArray()));
        Assert.Null(decoder.Decode([]));
    }
}
