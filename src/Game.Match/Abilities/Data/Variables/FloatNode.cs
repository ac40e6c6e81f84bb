namespace Game.Match.Abilities;

/// <summary>A number that steps write and read.</summary>
public sealed partial class FloatNode : DataNode<float>;
