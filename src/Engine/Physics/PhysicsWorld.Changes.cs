/*
 * Queues collider changes and applies them together before the next step or query. Alter puts a
 * collider on the _altered list once, and ApplyChanges hands each queued collider that still
 * belongs to this world to Apply, which reattaches it to its body and places it in the index.
 * Removal does not wait: the collider leaves the triggers, its body and the index at once.
 */
namespace Engine.Physics;

public sealed partial class PhysicsWorld
{
    private readonly List<Collider> _altered = [];
    private readonly List<Collider> _below = [];

    internal void Add(Collider collider) => Alter(collider);

    internal void Remove(Collider collider)
    {
        _triggers.Drop(collider);
        if (collider.Leaf >= 0)
            WakeNear(collider, _index.BoxOf(collider));

        Detach(collider);
        _index.Remove(collider);
    }

    internal void Forget(Collider collider) => _rules.Forget(collider.InstanceId);

    internal void Add(Rigidbody body)
    {
        if (!body.IsKinematic)
            _solver.Bodies.Add(body);

        AlterBelow(body);
    }

    internal void Remove(Rigidbody body)
    {
        _solver.Bodies.Remove(body);
        // Runs backwards because Detach takes the collider out of this same list. Each one is
        // queued again so that Attach can look for a body anew.
        for (var i = body.Colliders.Count - 1; i >= 0; i--)
        {
            var collider = body.Colliders[i];
            Detach(collider);
            Alter(collider);
        }
    }

    /// <summary>Moves a body to the right lists after it became kinematic or dynamic.</summary>
    internal void Reattach(Rigidbody body)
    {
        Remove(body);
        Add(body);
    }

    /// <summary>Notes that a collider's transform has changed.</summary>
    internal void Follow(Collider collider)
    {
        // While Step hands out poses, a collider moves along with its simulated body, so its
        // attachment stays valid and only the index must learn of the move.
        if (_isGivingPoses && collider.AttachedBody is { IsSimulated: true })
            _index.NoteMove(collider);
        else
            Alter(collider);
    }

    /// <summary>Notes that a collider has changed; the change applies from the next step or query on.</summary>
    internal void Alter(Collider collider)
    {
        if (collider.IsAltered)
            return;

        collider.IsAltered = true;
        _altered.Add(collider);
    }

    private void AlterBelow(Rigidbody body)
    {
        body.SceneObject.GetComponentsInChildren(_below);
        foreach (var collider in _below)
            Alter(collider);

        _below.Clear();
    }

    private void ApplyChanges()
    {
        for (var i = 0; i < _altered.Count; i++)
        {
            // Cleared before Apply, so a collider altered again meanwhile joins the end of the
            // list, where the loop still reaches it because it rereads Count.
            _altered[i].IsAltered = false;
            if (_altered[i].World == this)
                Apply(_altered[i]);
        }

        _altered.Clear();
    }

    private void Apply(Collider collider)
    {
        // Wakes bodies around the old box, which must happen before Place replaces it in the
        // index.
        if (collider.Leaf >= 0)
            WakeNear(collider, _index.BoxOf(collider));

        collider.FollowTransform();
        Detach(collider);
        Attach(collider);
        _index.Place(collider);
        if (collider.AttachedBody is { IsSimulated: true })
            return;

        WakeNear(collider, collider.Box);
        _triggers.Recheck(collider);
    }

    private void Attach(Collider collider)
    {
        var body = collider.FindBody();
        collider.AttachedBody = body;
        if (!body.Exists())
            return;

        // Sorted by age, because the first solid collider gives the body its shape, and activation order must not matter for that.
        var place = body.Colliders.Count;
        // With ids 3 and 8 present, a collider with id 5 stops at place 1, between them.
        while (place > 0 && body.Colliders[place - 1].InstanceId > collider.InstanceId)
            place--;

        body.Colliders.Insert(place, collider);
        if (!body.IsSimulated)
            return;

        collider.MeasureOnBody(body);
        Reshape(body);
        if (collider.IsTrigger)
            _triggers.Roaming.Add(collider);
    }

    private void Detach(Collider collider)
    {
        var body = collider.AttachedBody;
        if (!body.Exists())
            return;

        collider.AttachedBody = null;
        body.Colliders.Remove(collider);
        _triggers.Roaming.Remove(collider);
        Reshape(body);
    }

    private static void Reshape(Rigidbody body)
    {
        body.Outline = BodyShape.Of(body);
        body.Surroundings.Invalidate();
        body.IsUnsettled = true;
    }

    /// <summary>Makes bodies near a static collider search their surroundings again after it was added, removed or moved.</summary>
    private void WakeNear(Collider collider, in Aabb box)
    {
        if (collider.AttachedBody is { IsSimulated: true })
            return;

        foreach (var body in _solver.Bodies)
        {
            // Bodies whose searched region does not reach the box keep what they found, since the
            // change lies outside it.
            if (!body.Surroundings.Region.Touches(box))
                continue;

            body.Surroundings.Invalidate();
            body.IsUnsettled = true;
        }
    }
}
