namespace Game.Match.Abilities;

/// <summary>A referenced text.</summary>
public sealed partial class ReferenceStringNode : GetReferenceNode<string>;
