using System.Runtime.InteropServices;
using Engine.Rendering;

namespace Engine.Desktop;

/// <summary>Halves a part of a texture again and again, for pictures that are shown smaller than they are.</summary>
internal static class SmallerCopies
{
    /// <summary>The smallest copy has a sixteenth of the pixels along each side.</summary>
    public const int Count = 4;

    /// <summary>The copies of an area, from the largest on, with the pixels around it that are read at its edges.</summary>
    public static IEnumerable<SmallerCopy> Of(Texture2D texture, (int X, int Y, int EndX, int EndY) area)
    {
        const int step = 1 << Count;
        var (x, y) = (Math.Max(0, area.X / step - 1) * step, Math.Max(0, area.Y / step - 1) * step);
        var (endX, endY) = (Math.Min(texture.Width, (area.EndX / step + 2) * step), Math.Min(texture.Height, (area.EndY / step + 2) * step));
        var (width, height) = (endX - x, endY - y);
        var larger = MemoryMarshal.Cast<byte, Color32>(texture.Pixels)[(y * texture.Width + x)..];
        var rowLength = texture.Width;
        var copies = new SmallerCopy[Count];
        for (var level = 1; level <= Count; level++)
        {
            (width, height) = (width / 2, height / 2);
            var copy = copies[level - 1] = new SmallerCopy(level, x >> level, y >> level, width, height, new Color32[width * height]);
            for (var row = 0; row < height; row++)
            {
                var upper = larger.Slice(row * 2 * rowLength, width * 2);
                var lower = larger.Slice((row * 2 + 1) * rowLength, width * 2);
                for (var i = 0; i < width; i++)
                    copy.Pixels[row * width + i] = Mix(upper[i * 2], upper[i * 2 + 1], lower[i * 2], lower[i * 2 + 1]);
            }

            larger = copy.Pixels;
            rowLength = width;
        }

        return copies;
    }

    /// <summary>What cannot be seen gives no colour, or the edges of small pictures would be dark.</summary>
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

/// <summary>A piece of a texture with fewer pixels; each level has half as many along a side.</summary>
internal sealed record SmallerCopy(int Level, int X, int Y, int Width, int Height, Color32[] Pixels);
