namespace Game.Match.Abilities;

/// <summary>A referenced byte.</summary>
public sealed partial class ReferenceByteNode : GetReferenceNode<byte>;
