using System.Numerics;
using Engine.Rendering;

namespace Game.Match.Arena;

/// <summary>Draws a height map of an arena's trees, rocks and roofs, for effects that appear on top of them.</summary>
internal static class ElevationMap
{
    private const int Resolution = 256;

    /// <summary>Height of a white pixel, in world units.</summary>
    private const float Highest = 16;

    private const float UnitsPerPixel = BiomeMapper.MapSize / Resolution;

    public static Texture2D Draw(IEnumerable<Renderer> things)
    {
        var texture = new Texture2D(Resolution, Resolution, TextureFormat.Single8) { Name = "Elevation" };
        foreach (var thing in things)
        {
            var (center, extents) = (thing.Bounds.Center, thing.Bounds.Extents);
            var height = (byte)Math.Clamp((center.Y + extents.Y) / Highest * 255, 0, 255);
            var (low, high) = (PixelOf(center - extents), PixelOf(center + extents));
            for (var y = (int)low.Y; y <= (int)high.Y; y++)
            {
                foreach (ref var pixel in texture.Pixels.Slice(y * Resolution + (int)low.X, (int)high.X - (int)low.X + 1))
                    pixel = Math.Max(pixel, height);
            }
        }

        texture.Changed();
        return texture;
    }

    private static Vector2 PixelOf(Vector3 place) =>
        Vector2.Clamp(new Vector2(place.X, place.Z) / UnitsPerPixel + new Vector2(Resolution / 2), Vector2.Zero, new Vector2(Resolution - 1));
}
