using System.Numerics;
using Engine.Physics;
using Game.Match.Players;

namespace Game.Match.Visibility;

/// <summary>Finds the obstacles that stop a hint or a beam on this client. Those that the player cannot see do not, as that would reveal them.</summary>
public sealed partial class VisibleObstacles
{
    [Dependency] private partial PhysicsWorld Physics { get; }
    [Dependency] private partial MainPlayerHolder? MainPlayer { get; }

    private readonly List<RaycastHit> _hits = [];

    /// <summary>Finds the first visible collider on a ray.</summary>
    public bool Raycast(Vector3 origin, Vector3 direction, out RaycastHit hit, float maxDistance, int layerMask, TriggerQuery triggers = TriggerQuery.Global)
    {
        if (!Physics.Raycast(origin, direction, out hit, maxDistance, layerMask, triggers) || IsVisible(hit))
            return hit.Collider.Exists();

        Physics.RaycastAll(origin, direction, _hits, maxDistance, layerMask, triggers);
        return TakeVisible(out hit);
    }

    /// <summary>Finds the first visible collider that a moving sphere meets.</summary>
    public bool SphereCast(Vector3 center, float radius, Vector3 direction, out RaycastHit hit, float maxDistance, int layerMask)
    {
        if (!Physics.SphereCast(center, radius, direction, out hit, maxDistance, layerMask) || IsVisible(hit))
            return hit.Collider.Exists();

        Physics.SphereCastAll(center, radius, direction, _hits, maxDistance, layerMask);
        return TakeVisible(out hit);
    }

    private bool TakeVisible(out RaycastHit hit)
    {
        hit = default;
        foreach (var next in _hits)
        {
            // Only a search for all hits reports the obstacles at which a sphere starts.
            if (next.Distance <= 0 || !IsVisible(next))
                continue;

            hit = next;
            break;
        }

        _hits.Clear();
        return hit.Collider.Exists();
    }

    private bool IsVisible(in RaycastHit hit) =>
        hit.Collider.GetComponentInParent<VisibilityController>() is not { } thing || MainPlayer is not { } player || player.VisibilityHolder.CanSee(thing);
}
