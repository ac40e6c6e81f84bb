using Game.Match.Arena;

namespace Game.Match.Triggers;

/// <summary>A player stands still.</summary>
public readonly record struct StayInBiomeData(BiomeType Biome, int CurrentTick, int StayingSinceTick);
