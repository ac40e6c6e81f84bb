namespace Game.Match.Abilities;

/// <summary>A referenced scene object.</summary>
public sealed partial class ReferenceSceneObjectNode : GetReferenceNode<SceneObject>;
