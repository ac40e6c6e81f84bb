using Game.Match.Arena;

namespace Game.Match.Abilities;

/// <summary>A kind of ground that steps write and read.</summary>
public sealed partial class BiomeTypeNode : DataNode<BiomeType>;
