namespace Game.Match.Abilities;

/// <summary>A referenced whole number.</summary>
public sealed partial class ReferenceIntNode : GetReferenceNode<int>;
