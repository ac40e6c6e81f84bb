using Game.Match.Arena;

namespace Game.Match.Triggers;

/// <summary>A player has moved to another biome.</summary>
public readonly record struct BiomeChange(BiomeType OldBiome, BiomeType NewBiome);
