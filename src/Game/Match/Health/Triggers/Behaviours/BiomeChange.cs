using Game.Match.World;

namespace Game.Match.Health;

/// <summary>The ground under a player has changed.</summary>
public readonly record struct BiomeChange(BiomeType OldBiome, BiomeType NewBiome);
