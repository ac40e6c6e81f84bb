using Engine.Physics;

namespace Game.Match.Core;

/// <summary>A collider inside a trigger, and since when.</summary>
public readonly record struct CollisionData(int Tick, Collider CollisionCollider);
