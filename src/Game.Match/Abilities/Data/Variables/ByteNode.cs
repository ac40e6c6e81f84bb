namespace Game.Match.Abilities;

/// <summary>A byte that steps write and read.</summary>
public sealed partial class ByteNode : DataNode<byte>;
