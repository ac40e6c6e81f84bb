using System.Numerics;
using Engine.Physics;

namespace Game.Match.Health;

/// <summary>What an attack has reached, and where.</summary>
public readonly record struct HitInfo(Collider HitCollider, Vector3 HitDir, Vector3 HitPoint);
