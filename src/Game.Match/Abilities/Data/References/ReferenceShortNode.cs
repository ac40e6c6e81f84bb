namespace Game.Match.Abilities;

/// <summary>A referenced short whole number.</summary>
public sealed partial class ReferenceShortNode : GetReferenceNode<short>;
