/*
 * Gives each biome except None a bit at the position of its number in BiomeType, so that several
 * fit in one value. BushSnow, number 15, becomes 32768; a biome numbered above 30 would not fit.
 */
namespace Game.Match.Arena;

/// <summary>A set of biomes, with one bit for each.</summary>
[Flags]
public enum BiomeMask
{
    None = 0,
    Water = 1 << BiomeType.Water,
    Ice = 1 << BiomeType.Ice,
    Snow = 1 << BiomeType.Snow,
    GrassDefault = 1 << BiomeType.GrassDefault,
    Cave = 1 << BiomeType.Cave,
    Wood = 1 << BiomeType.Wood,
    Rock = 1 << BiomeType.Rock,
    BushDefault = 1 << BiomeType.BushDefault,
    BushSavannah = 1 << BiomeType.BushSavannah,
    BushJungle = 1 << BiomeType.BushJungle,
    GrassSavannah = 1 << BiomeType.GrassSavannah,
    Sand = 1 << BiomeType.Sand,
    Lava = 1 << BiomeType.Lava,
    HealingPool = 1 << BiomeType.HealingPool,
    BushSnow = 1 << BiomeType.BushSnow,
}
