using Engine.Physics;

namespace Game.Match.Abilities;

/// <summary>A list of colliders that steps write and read.</summary>
public sealed partial class ColliderListNode : DataNode<List<Collider>>;
