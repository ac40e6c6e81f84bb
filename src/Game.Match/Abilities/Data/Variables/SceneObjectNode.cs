namespace Game.Match.Abilities;

/// <summary>A scene object that steps write and read.</summary>
public sealed partial class SceneObjectNode : DataNode<SceneObject>;
