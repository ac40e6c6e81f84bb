using Engine.Physics;

namespace Game.Match.Simulation;

/// <summary>A collider inside a trigger, and since when.</summary>
public readonly record struct CollisionData(int Tick, Collider CollisionCollider);
