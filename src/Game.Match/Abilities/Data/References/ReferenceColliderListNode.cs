using Engine.Physics;

namespace Game.Match.Abilities;

/// <summary>A referenced list of colliders.</summary>
public sealed partial class ReferenceColliderListNode : GetReferenceNode<List<Collider>>;
