/*
 * Keeps the nearest hit among the colliders that the tree search visits or, when a list is given,
 * every hit sorted by distance. Visit filters a collider, tests it through Cast, and returns how
 * far the search still has to look: the shortened reach after a nearer hit, the full distance
 * after one that was added to the list.
 */
using System.Numerics;

namespace Engine.Physics;

/// <summary>Casts a ray or a moving shape against all colliders: finds the nearest hit, or all of them by distance.</summary>
internal struct CastSearch(RoundedBox? shape, Vector3 origin, Vector3 direction, float distance, QueryFilter filter, ColliderIndex index, List<RaycastHit>? all) : ITreeVisitor
{
    public RaycastHit Nearest { get; private set; }
    public int Count { get; private set; }

    public float Visit(int item, float reach)
    {
        var collider = index[item];
        if (!filter.Accepts(collider))
            return reach;

        // A shape that overlaps a collider at its start counts as a hit at distance 0 only when
        // collecting all; the normal then points against the movement.
        if (all is not null && shape is { } start && collider.Overlaps(start))
        {
            Insert(new RaycastHit(collider, collider.ClosestPoint(start.Center), -direction, 0), all);
            return distance;
        }

        var met = reach;
        if (!Cast(collider, ref met, out var point, out var normal))
            return reach;

        var hit = new RaycastHit(collider, point, normal, met);
        if (all is not null)
        {
            Insert(hit, all);
            return distance;
        }

        // At equal distance the lower InstanceId wins, so the visiting order does not decide.
        if (Count > 0 && !IsBefore(hit, Nearest))
            return reach;

        Count = 1;
        Nearest = hit;
        return met;
    }

    private readonly bool Cast(Collider collider, ref float met, out Vector3 point, out Vector3 normal)
    {
        if (shape is { } moving)
        {
            return collider.Surface is { } mesh
                ? mesh.Sweep(moving, direction, ref met, out point, out normal)
                : ShapeCasts.Sweep(moving, direction, collider.Shape, ref met, out point, out normal);
        }

        var isHit = collider.CastRay(origin, direction, ref met, out normal);
        point = origin + direction * met;
        return isHit;
    }

    private void Insert(in RaycastHit hit, List<RaycastHit> into)
    {
        var place = into.Count;
        // Only the last Count entries belong to this search: with 2 entries from the caller and 3
        // hits, place stops at 2.
        while (place > into.Count - Count && IsBefore(hit, into[place - 1]))
            place--;

        into.Insert(place, hit);
        Count++;
    }

    private static bool IsBefore(in RaycastHit hit, in RaycastHit other) =>
        hit.Distance < other.Distance || (hit.Distance == other.Distance && hit.Collider.InstanceId < other.Collider.InstanceId);
}
