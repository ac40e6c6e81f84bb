namespace Game.Match.Abilities;

/// <summary>A whole number that steps write and read.</summary>
public sealed partial class IntNode : DataNode<int>;
