namespace Game.Match.Abilities;

/// <summary>A transform that steps write and read.</summary>
public sealed partial class TransformNode : DataNode<Transform>;
