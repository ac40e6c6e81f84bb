using System.Numerics;

namespace Engine.Physics;

/// <summary>The hit of a ray or a moving shape on a collider.</summary>
/// <param name="Collider">The collider.</param>
/// <param name="Point">The point on its surface.</param>
/// <param name="Normal">The direction in which the surface faces at that point.</param>
/// <param name="Distance">The distance that the ray or the shape travelled.</param>
public readonly record struct RaycastHit(Collider Collider, Vector3 Point, Vector3 Normal, float Distance);

/// <summary>Whether a query finds triggers.</summary>
public enum TriggerQuery
{
    /// <summary>As set by <see cref="PhysicsWorld.QueriesHitTriggers"/>.</summary>
    Global,
    Ignore,
    Collide,
}

/// <summary>The colliders that a query can find.</summary>
internal readonly record struct QueryFilter(int LayerMask, bool HitsTriggers)
{
    public bool Accepts(Collider collider) =>
        (LayerMask >> collider.Layer & 1) != 0 && (HitsTriggers || !collider.IsTrigger);
}
