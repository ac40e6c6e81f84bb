namespace Game.Match.Abilities;

/// <summary>A referenced list of whole numbers.</summary>
public sealed partial class ReferenceIntegerList : GetReferenceNode<List<int>>;
