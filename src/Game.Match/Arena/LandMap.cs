using System.Numerics;
using Engine.Rendering;

namespace Game.Match.Arena;

/// <summary>Draws a map of an arena's dry land, as a mask for other maps.</summary>
internal static class LandMap
{
    private const int Resolution = 512;

    /// <summary>Each pixel averages this many samples in both directions, so that shores look smooth.</summary>
    private const int Samples = 2;

    private const float Step = BiomeMapper.MapSize / Resolution / Samples;

    /// <param name="biomes">Biome map of the arena.</param>
    /// <param name="min">Corner of the arena with the lowest X and Y. Places outside of the arena count like its edge.</param>
    /// <param name="max">Opposite corner of the arena.</param>
    public static Texture2D Draw(QuadTree<BiomeTuple> biomes, Vector2 min, Vector2 max)
    {
        var texture = new Texture2D(Resolution, Resolution) { Name = "Land" };
        Parallel.For(0, Resolution, y =>
        {
            for (var x = 0; x < Resolution; x++)
            {
                var dry = 0;
                for (var i = 0; i < Samples * Samples; i++)
                {
                    var place = new Vector2(x * Samples + i % Samples + 0.5f, y * Samples + i / Samples + 0.5f) * Step - new Vector2(BiomeMapper.MapSize / 2);
                    dry += biomes[Vector2.Clamp(place, min + new Vector2(1), max - new Vector2(1))].Type == BiomeType.Water ? 0 : 1;
                }

                texture.Pixels[(y * Resolution + x) * texture.BytesPerPixel + 3] = (byte)(dry * 255 / (Samples * Samples));
            }
        });
        texture.Changed();
        return texture;
    }
}
