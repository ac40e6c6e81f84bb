using System.Numerics;
using Engine.Rendering;

namespace Game.Match.Arena;

/// <summary>Draws where an arena is dry, for what maps show only there.</summary>
internal static class LandMap
{
    private const int Resolution = 512;

    /// <summary>So many places aside and ahead make one pixel, so that shores have no steps.</summary>
    private const int Samples = 2;

    private const float Step = BiomeMapper.MapSize / Resolution / Samples;

    /// <param name="biomes">What the floor is.</param>
    /// <param name="min">Beyond this corner and the next, the floor is what it is at the edge.</param>
    /// <param name="max">The opposite corner.</param>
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
