using Game.Match.World;

namespace Game.Match.Health;

/// <summary>A player stands still.</summary>
public readonly record struct StayInBiomeData(BiomeType Biome, int CurrentTick, int StayingSinceTick);
