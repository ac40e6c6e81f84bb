/*
 * Treats a healing pool as water, just like open water.
 */
namespace Game.Match.World;

public static class BiomeTypeExtensions
{
    public static bool IsWater(this BiomeType type) => type is BiomeType.Water or BiomeType.HealingPool;
}
