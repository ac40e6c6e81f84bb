namespace Game.Match.Arena;

/// <summary>The ground at a place and the number of the feature that it belongs to; 0 belongs to none.</summary>
public readonly record struct BiomeTuple(BiomeType Type, byte Id);
