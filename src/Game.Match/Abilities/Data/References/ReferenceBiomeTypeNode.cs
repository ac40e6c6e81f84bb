using Game.Match.Arena;

namespace Game.Match.Abilities;

/// <summary>A referenced kind of ground.</summary>
public sealed partial class ReferenceBiomeTypeNode : GetReferenceNode<BiomeType>;
