/*
 * Fills a repeating float texture with value noise, one channel after another. ValueAt blends
 * hashed values at the four corners of a grid cell, and the grid wraps at its last column and row
 * so that opposite edges join. The hash has no other input than position and channel, so each call
 * of Make gives the same picture.
 */
using System.Runtime.InteropServices;

namespace Engine.Rendering;

/// <summary>Generates the texture that shaders read as "_Noise": smooth seamless noise, finer in each channel.</summary>
public static class NoiseTexture
{
    private const int Size = 256;

    public static Texture2D Make()
    {
        var texture = new Texture2D(Size, Size, TextureFormat.Vector4) { Name = "Noise", Wrap = TextureWrap.Repeat };
        var pixels = MemoryMarshal.Cast<byte, float>(texture.Pixels);
        for (var channel = 0; channel < 4; channel++)
        {
            // The grids have 8, 16, 32 and 256 cells; with 256, each pixel lies exactly on a
            // corner, so the last channel is unblended.
            var cells = channel == 3 ? Size : 8 << channel;
            for (var i = 0; i < Size * Size; i++)
                pixels[i * 4 + channel] = ValueAt(i % Size * cells / (float)Size, i / Size * cells / (float)Size, cells, channel);
        }

        texture.Changed();
        texture.IsFinished = true;
        return texture;
    }

    private static float ValueAt(float x, float y, int cells, int seed)
    {
        // In the first channel, pixel column 48 gives x = 48 * 8 / 256 = 1.5: column 1, halfway to
        // column 2.
        var (column, row) = ((int)x, (int)y);
        var (right, up) = (Smooth(x - column), Smooth(y - row));
        return float.Lerp(
            float.Lerp(Random(column, row), Random(column + 1, row), right),
            float.Lerp(Random(column, row + 1), Random(column + 1, row + 1), right), up);

        float Random(int atColumn, int atRow)
        {
            var bits = (uint)(atColumn % cells) * 0x8DA6B343u ^ (uint)(atRow % cells) * 0xD8163841u ^ (uint)(seed + 1) * 0xCB1AB31Fu;
            bits = (bits ^ bits >> 15) * 0x2C1B3C6Du;
            bits = (bits ^ bits >> 12) * 0x297A2D39u;
            return (bits ^ bits >> 15) / (float)uint.MaxValue;
        }
    }

    /// <summary>
    /// The slope is 0 at both ends, which hides the cell borders.
    /// </summary>
    private static float Smooth(float t) => t * t * (3 - 2 * t);
}
