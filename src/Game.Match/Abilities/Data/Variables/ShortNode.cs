namespace Game.Match.Abilities;

/// <summary>A short whole number that steps write and read.</summary>
public sealed partial class ShortNode : DataNode<short>;
