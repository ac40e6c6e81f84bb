namespace Game.Match.Abilities;

/// <summary>A network id that steps write and read.</summary>
public sealed partial class UnsignedIntNode : DataNode<uint>;
