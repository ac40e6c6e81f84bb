namespace Game.Match.Abilities;

/// <summary>A set of whole numbers that steps write and read.</summary>
public sealed partial class HashSetIntNode : DataNode<HashSet<int>>;
