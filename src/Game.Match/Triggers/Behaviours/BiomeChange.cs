using Game.Match.Arena;

namespace Game.Match.Triggers;

/// <summary>The ground under a player has changed.</summary>
public readonly record struct BiomeChange(BiomeType OldBiome, BiomeType NewBiome);
