using System.Numerics;

namespace Engine.Physics;

/// <remarks>
/// Queries always use the present transforms, including changes made just before. A negative mask means all layers.
/// Rays, and queries for the first hit of a moving shape, ignore colliders that they touch at their start.
/// Queries for all hits of a moving shape report such colliders with a distance of 0, even if the shape does not move.
/// </remarks>
public sealed partial class PhysicsWorld
{
    /// <summary>The mask of every layer.</summary>
    public const int AllLayers = -1;

    /// <summary>Fills a buffer with the colliders that touch a sphere and returns how many it holds.</summary>
    public int OverlapSphere(Vector3 center, float radius, Span<Collider> results, int layerMask = AllLayers, TriggerQuery triggers = TriggerQuery.Global) =>
        Overlap(RoundedBox.Ball(center, radius), results, null, layerMask, triggers);

    /// <summary>Adds the colliders that touch a sphere to a list and returns how many there were.</summary>
    public int OverlapSphere(Vector3 center, float radius, List<Collider> results, int layerMask = AllLayers, TriggerQuery triggers = TriggerQuery.Global) =>
        Overlap(RoundedBox.Ball(center, radius), default, results, layerMask, triggers);

    /// <summary>Fills a buffer with the colliders that touch a rotated box and returns how many it holds.</summary>
    public int OverlapBox(Vector3 center, Vector3 halfExtents, Quaternion rotation, Span<Collider> results, int layerMask = AllLayers, TriggerQuery triggers = TriggerQuery.Global) =>
        Overlap(RoundedBox.Box(center, halfExtents, rotation), results, null, layerMask, triggers);

    /// <summary>Adds the colliders that touch a rotated box to a list and returns how many there were.</summary>
    public int OverlapBox(Vector3 center, Vector3 halfExtents, Quaternion rotation, List<Collider> results, int layerMask = AllLayers, TriggerQuery triggers = TriggerQuery.Global) =>
        Overlap(RoundedBox.Box(center, halfExtents, rotation), default, results, layerMask, triggers);

    /// <summary>Whether any collider touches a sphere.</summary>
    public bool CheckSphere(Vector3 center, float radius, int layerMask = AllLayers, TriggerQuery triggers = TriggerQuery.Global)
    {
        Collider one = null!;
        return OverlapSphere(center, radius, new Span<Collider>(ref one), layerMask, triggers) > 0;
    }

    /// <summary>Finds the first collider on a ray.</summary>
    public bool Raycast(Vector3 origin, Vector3 direction, out RaycastHit hit, float maxDistance = float.PositiveInfinity, int layerMask = AllLayers, TriggerQuery triggers = TriggerQuery.Global) =>
        Cast(null, origin, direction, out hit, null, maxDistance, layerMask, triggers) > 0;

    /// <summary>Whether a ray hits any collider.</summary>
    public bool Raycast(Vector3 origin, Vector3 direction, float maxDistance = float.PositiveInfinity, int layerMask = AllLayers, TriggerQuery triggers = TriggerQuery.Global) =>
        Cast(null, origin, direction, out _, null, maxDistance, layerMask, triggers) > 0;

    /// <summary>Adds every collider on a ray to a list, nearest first, and returns how many there were.</summary>
    public int RaycastAll(Vector3 origin, Vector3 direction, List<RaycastHit> hits, float maxDistance = float.PositiveInfinity, int layerMask = AllLayers, TriggerQuery triggers = TriggerQuery.Global) =>
        Cast(null, origin, direction, out _, hits, maxDistance, layerMask, triggers);

    /// <summary>Finds the first collider that a moving sphere meets.</summary>
    public bool SphereCast(Vector3 center, float radius, Vector3 direction, out RaycastHit hit, float maxDistance = float.PositiveInfinity, int layerMask = AllLayers, TriggerQuery triggers = TriggerQuery.Global) =>
        Cast(RoundedBox.Ball(center, radius), center, direction, out hit, null, maxDistance, layerMask, triggers) > 0;

    /// <summary>Adds every collider that a moving sphere meets to a list, nearest first, and returns how many there were.</summary>
    public int SphereCastAll(Vector3 center, float radius, Vector3 direction, List<RaycastHit> hits, float maxDistance = float.PositiveInfinity, int layerMask = AllLayers, TriggerQuery triggers = TriggerQuery.Global) =>
        Cast(RoundedBox.Ball(center, radius), center, direction, out _, hits, maxDistance, layerMask, triggers);

    /// <summary>Finds the first collider that a moving, rotated box meets.</summary>
    public bool BoxCast(Vector3 center, Vector3 halfExtents, Vector3 direction, Quaternion rotation, out RaycastHit hit, float maxDistance = float.PositiveInfinity, int layerMask = AllLayers, TriggerQuery triggers = TriggerQuery.Global) =>
        Cast(RoundedBox.Box(center, halfExtents, rotation), center, direction, out hit, null, maxDistance, layerMask, triggers) > 0;

    /// <summary>Adds every collider that a moving, rotated box meets to a list, nearest first, and returns how many there were.</summary>
    public int BoxCastAll(Vector3 center, Vector3 halfExtents, Vector3 direction, Quaternion rotation, List<RaycastHit> hits, float maxDistance = float.PositiveInfinity, int layerMask = AllLayers, TriggerQuery triggers = TriggerQuery.Global) =>
        Cast(RoundedBox.Box(center, halfExtents, rotation), center, direction, out _, hits, maxDistance, layerMask, triggers);

    private int Overlap(in RoundedBox shape, Span<Collider> results, List<Collider>? list, int layerMask, TriggerQuery triggers)
    {
        FollowTransforms();
        var search = new OverlapSearch(shape, Filter(layerMask, triggers), _index, results, list);
        _index.Tree.Search(shape.Bounds, (uint)layerMask, ref search);
        return search.Count;
    }

    private int Cast(RoundedBox? shape, Vector3 origin, Vector3 direction, out RaycastHit hit, List<RaycastHit>? all, float maxDistance, int layerMask, TriggerQuery triggers)
    {
        hit = default;
        var way = Exact.Direction(direction, Vector3.Zero);
        var distance = way == Vector3.Zero ? 0 : MathF.Min(maxDistance, FarthestDistance);
        if (!(distance > 0 || (distance == 0 && all is not null && shape is not null)))
            return 0;

        FollowTransforms();
        var search = new CastSearch(shape, origin, way, distance, Filter(layerMask, triggers), _index, all);
        var margin = Vector3.Zero;
        if (shape is { } moving)
        {
            var box = moving.Bounds;
            margin = (box.Max - box.Min) * 0.5f;
        }

        _index.Tree.Search(origin, way, distance, margin, (uint)layerMask, ref search);
        hit = search.Nearest;
        return search.Count;
    }

    private void FollowTransforms()
    {
        ApplyChanges();
        _index.FollowMoves();
    }

    private QueryFilter Filter(int layerMask, TriggerQuery triggers) =>
        new(layerMask, triggers == TriggerQuery.Global ? QueriesHitTriggers : triggers == TriggerQuery.Collide);
}
