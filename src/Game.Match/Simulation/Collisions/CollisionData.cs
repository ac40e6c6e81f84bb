using Engine.Physics;

namespace Game.Match.Simulation;

/// <summary>A collider inside a trigger, with the tick at which it entered.</summary>
public readonly record struct CollisionData(int Tick, Collider CollisionCollider);
