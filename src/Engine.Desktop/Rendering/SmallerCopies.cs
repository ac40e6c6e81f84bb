using System.Runtime.InteropServices;
using Engine.Rendering;

namespace Engine.Desktop;

/// <summary>Computes mipmaps: each level has half the width and height of the previous one.</summary>
internal static class SmallerCopies
{
    /// <summary>The number of levels; the smallest one has a sixteenth of the width and height.</summary>
    private const int Count = 4;

    /// <summary>The pixels of all levels, largest first.</summary>
    public static Color32[][] Of(Texture2D texture)
    {
        var copies = new Color32[Count][];
        ReadOnlySpan<Color32> larger = MemoryMarshal.Cast<byte, Color32>(texture.Pixels);
        var rowLength = texture.Width;
        for (var level = 1; level <= Count; level++)
        {
            var (width, height) = (texture.Width >> level, texture.Height >> level);
            var copy = copies[level - 1] = new Color32[width * height];
            for (var row = 0; row < height; row++)
            {
                var upper = larger.Slice(row * 2 * rowLength, width * 2);
                var lower = larger.Slice((row * 2 + 1) * rowLength, width * 2);
                for (var i = 0; i < width; i++)
                    copy[row * width + i] = Mix(upper[i * 2], upper[i * 2 + 1], lower[i * 2], lower[i * 2 + 1]);
            }

            larger = copy;
            rowLength = width;
        }

        return copies;
    }

    /// <summary>
    /// The average of four pixels, weighted by opacity. Otherwise the colour of transparent pixels would darken the edges of small
    /// pictures.
    /// </summary>
    private static Color32 Mix(Color32 a, Color32 b, Color32 c, Color32 d)
    {
        var opacity = a.A + b.A + c.A + d.A;
        return opacity == 0
            ? default
            : new Color32(
                (byte)((a.R * a.A + b.R * b.A + c.R * c.A + d.R * d.A + opacity / 2) / opacity),
                (byte)((a.G * a.A + b.G * b.A + c.G * c.A + d.G * d.A + opacity / 2) / opacity),
                (byte)((a.B * a.A + b.B * b.A + c.B * c.A + d.B * d.A + opacity / 2) / opacity),
                (byte)((opacity + 2) / 4));
    }
}
