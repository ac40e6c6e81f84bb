/*
 * Reads pixels back from the render device, turns the rows over and writes them as a PNG file,
 * creating the folder if necessary.
 */
using Engine.Rendering;
using SkiaSharp;

namespace Engine.Desktop;

/// <summary>Saves rendered pictures as PNG files.</summary>
public static partial class Screenshot
{
    [Dependency] private static partial Screen Screen { get; }

    public static void Save(IRenderDevice device, string path, RenderTexture? source = null)
    {
        var size = source.Exists() ? source.Size : Screen.Size;
        // Only a render texture keeps its alpha; the picture of the screen is saved as opaque.
        Save(device.ReadPixels(source), (int)size.X, (int)size.Y, path, source.Exists());
    }

    /// <summary>Saves pixels whose rows start at the bottom.</summary>
    public static void Save(byte[] pixels, int width, int height, string path, bool isTransparent = false)
    {
        using var bitmap = new SKBitmap(width, height, SKColorType.Rgba8888, isTransparent ? SKAlphaType.Unpremul : SKAlphaType.Opaque);
        var target = bitmap.GetPixelSpan();
        unsafe
        {
            // The rows start at the bottom, but files need them from the top.
            fixed (byte* first = target)
            {
                var rows = new Span<byte>(first, target.Length);
                // With a height of 3, row 0 of the file comes from row 2 of the pixels. Rows of
                // the bitmap are RowBytes apart, which may be more than width * 4.
                for (var y = 0; y < height; y++)
                    pixels.AsSpan((height - 1 - y) * width * 4, width * 4).CopyTo(rows[(y * bitmap.RowBytes)..]);
            }
        }

        // The full path gives a bare file name a folder too; the result is null only for a root.
        if (Path.GetDirectoryName(Path.GetFullPath(path)) is { } folder)
            Directory.CreateDirectory(folder);

        using var data = bitmap.Encode(SKEncodedImageFormat.Png, 100);
        using var file = File.Create(path);
        data.SaveTo(file);
    }
}
