/*
 * Sorts biomes into groups and turns them into names or mask tests. IsFeature and StrId build on
 * the group tests, so a biome added to a group here also changes which areas BiomeMapper numbers
 * and which name is reported.
 */
namespace Game.Match.Arena;

public static class BiomeTypeExtensions
{
    public static bool IsWater(this BiomeType type) => type is BiomeType.Water or BiomeType.HealingPool;

    public static bool IsBush(this BiomeType type) => type is BiomeType.BushDefault or BiomeType.BushSavannah or BiomeType.BushJungle or BiomeType.BushSnow;

    public static bool IsGrass(this BiomeType type) => type is BiomeType.GrassDefault or BiomeType.GrassSavannah;

    /// <summary>True if each lake or bush of this biome is a separate feature.</summary>
    public static bool IsFeature(this BiomeType type) => type.IsWater() || type.IsBush() || type is BiomeType.Ice or BiomeType.Lava;

    /// <summary>Name of the biome in match results and missions.</summary>
    public static string StrId(this BiomeType type) => type switch
    {
        BiomeType.Water => "water",
        BiomeType.Ice => "ice",
        BiomeType.Snow => "snow",
        BiomeType.Cave => "cave",
        BiomeType.Wood => "wood",
        BiomeType.Rock => "rock",
        BiomeType.HealingPool => "thermals",
        _ => type.IsGrass() ? "grass" : type.IsBush() ? "bush" : "",
    };

    /// <summary>
    /// Shifts 1 by the biome's number, as BiomeMask does: Water is 1, so bit value 2 is tested.
    /// None tests bit 0, which no named mask sets.
    /// </summary>
    public static bool IsInMask(this BiomeMask mask, BiomeType biome) => ((int)mask & (1 << (int)biome)) != 0;
}
