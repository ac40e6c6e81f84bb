namespace Game.Match.Abilities;

/// <summary>A referenced number.</summary>
public sealed partial class ReferenceFloatNode : GetReferenceNode<float>;
