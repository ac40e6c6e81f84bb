namespace Game.Match.Arena;

public static class BiomeTypeExtensions
{
    public static bool IsWater(this BiomeType type) => type is BiomeType.Water or BiomeType.HealingPool;

    public static bool IsBush(this BiomeType type) => type is BiomeType.BushDefault or BiomeType.BushSavannah or BiomeType.BushJungle or BiomeType.BushSnow;

    public static bool IsInMask(this BiomeMask mask, BiomeType biome) => ((int)mask & (1 << (int)biome)) != 0;
}
