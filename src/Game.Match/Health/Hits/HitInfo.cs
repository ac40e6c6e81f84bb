using System.Numerics;
using Engine.Physics;

namespace Game.Match.Health;

/// <summary>The collider that an attack has hit, with the direction and the point of impact.</summary>
public readonly record struct HitInfo(Collider HitCollider, Vector3 HitDir, Vector3 HitPoint);
