namespace Game.Match.Arena;

/// <summary>Biome at a place, and the number of its feature; 0 if it belongs to none.</summary>
public readonly record struct BiomeTuple(BiomeType Type, byte Id);
