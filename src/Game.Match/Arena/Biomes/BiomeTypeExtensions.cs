namespace Game.Match.Arena;

public static class BiomeTypeExtensions
{
    public static bool IsWater(this BiomeType type) => type is BiomeType.Water or BiomeType.HealingPool;

    public static bool IsBush(this BiomeType type) => type is BiomeType.BushDefault or BiomeType.BushSavannah or BiomeType.BushJungle or BiomeType.BushSnow;

    public static bool IsGrass(this BiomeType type) => type is BiomeType.GrassDefault or BiomeType.GrassSavannah;

    /// <summary>Whether each lake or bush of the kind is a feature of its own.</summary>
    public static bool IsFeature(this BiomeType type) => type.IsWater() || type.IsBush() || type is BiomeType.Ice or BiomeType.Lava;

    /// <summary>The name under which results and missions know the ground.</summary>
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

    public static bool IsInMask(this BiomeMask mask, BiomeType biome) => ((int)mask & (1 << (int)biome)) != 0;
}
