namespace Game.Match.Abilities;

/// <summary>A truth that steps write and read.</summary>
public sealed partial class BoolNode : DataNode<bool>;
