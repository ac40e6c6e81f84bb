namespace Game.Match.Abilities;

/// <summary>A referenced truth.</summary>
public sealed partial class ReferenceBoolNode : GetReferenceNode<bool>;
