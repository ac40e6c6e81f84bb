namespace Game.Match.Abilities;

/// <summary>A referenced set of whole numbers.</summary>
public sealed partial class ReferenceHashSetIntNode : GetReferenceNode<HashSet<int>>;
