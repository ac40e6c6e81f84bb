namespace Engine.Physics;

/// <summary>The colliders that a query is after.</summary>
internal readonly record struct QueryFilter(int LayerMask, bool HitsTriggers)
{
    public bool Accepts(Collider collider) =>
        (LayerMask >> collider.Layer & 1) != 0 && (HitsTriggers || !collider.IsTrigger);
}
