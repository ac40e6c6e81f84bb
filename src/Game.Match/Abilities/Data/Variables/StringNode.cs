namespace Game.Match.Abilities;

/// <summary>A text that steps write and read.</summary>
public sealed partial class StringNode : DataNode<string>;
