using System.Numerics;

namespace Engine.Physics;

/// <summary>Where a ray or a moving shape met a collider.</summary>
/// <param name="Collider">What was hit.</param>
/// <param name="Point">The point on its surface.</param>
/// <param name="Normal">The direction in which the surface faces there.</param>
/// <param name="Distance">How far the ray or the shape got.</param>
public readonly record struct RaycastHit(Collider Collider, Vector3 Point, Vector3 Normal, float Distance);

/// <summary>Whether a query finds triggers.</summary>
public enum TriggerQuery
{
    /// <summary>As <see cref="PhysicsWorld.QueriesHitTriggers"/> says.</summary>
    Global,
    Ignore,
    Collide,
}

/// <summary>The colliders that a query is after.</summary>
internal readonly record struct QueryFilter(int LayerMask, bool HitsTriggers)
{
    public bool Accepts(Collider collider) =>
        (LayerMask >> collider.Layer & 1) != 0 && (HitsTriggers || !collider.IsTrigger);
}
