namespace Game.Match.Abilities;

/// <summary>A list of whole numbers that steps write and read.</summary>
public sealed partial class IntegerList : DataNode<List<int>>;
