namespace Game.Match.Abilities;

/// <summary>A referenced choice of targets.</summary>
public sealed partial class ReferenceInteractionTableNode : GetReferenceNode<InteractionTable>;
