namespace Game.Match.Abilities;

/// <summary>A referenced network id.</summary>
public sealed partial class ReferenceUnsignedIntNode : GetReferenceNode<uint>;
