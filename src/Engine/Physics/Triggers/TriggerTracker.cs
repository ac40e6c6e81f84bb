namespace Engine.Physics;

/// <summary>Tracks which colliders overlap a trigger, and notifies both objects when that changes.</summary>
internal sealed class TriggerTracker(ColliderIndex index, CollisionRules rules, BodySolver solver)
{
    private readonly List<Collider> _changed = [];
    private readonly List<TriggerEvent> _events = [];
    private readonly List<(Collider One, Collider Two)> _staying = [];
    private readonly List<ITriggerListener> _listeners = [];

    private enum EventKind { Enter, Exit, Stay }

    private readonly record struct TriggerEvent(EventKind Kind, Collider One, Collider Two);

    /// <summary>Triggers on dynamic bodies. Because they move, each must be tested against the others.</summary>
    public List<Collider> Roaming { get; } = [];

    /// <summary>Tests a static collider in the next step, because it is new or was moved or changed.</summary>
    public void Recheck(Collider collider) => _changed.Add(collider);

    /// <summary>Ends all overlaps of a disabled collider; no exit event is raised if its whole object was deactivated.</summary>
    public void Drop(Collider collider)
    {
        var isHeard = collider.SceneObject.ActiveInHierarchy;
        foreach (var other in collider.Touching)
        {
            other.Touching.Remove(collider);
            if (isHeard)
                _events.Add(new TriggerEvent(EventKind.Exit, collider, other));
        }

        collider.Touching.Clear();
    }

    public void Update()
    {
        for (var i = 0; i < _changed.Count; i++)
        {
            if (_changed[i].Leaf >= 0)
                Check(_changed[i]);
        }

        _changed.Clear();
        foreach (var body in solver.Bodies)
        {
            if (body.IsUnsettled)
                Check(body);
        }
    }

    public void Notify()
    {
        for (var i = _staying.Count - 1; i >= 0; i--)
        {
            if (!_staying[i].One.Touching.Contains(_staying[i].Two))
                _staying.RemoveAt(i);
        }

        foreach (var (one, two) in _staying)
            _events.Add(new TriggerEvent(EventKind.Stay, one, two));

        // Listeners may disable colliders, which adds events; these are raised in the next step.
        var count = _events.Count;
        for (var i = 0; i < count; i++)
        {
            var (kind, one, two) = _events[i];
            if (!one.Exists() || !two.Exists())
                continue;

            var wantsStay = Tell(kind, one, two);
            if (two.Exists() && one.Exists())
                wantsStay |= Tell(kind, two, one);

            if (kind == EventKind.Enter && wantsStay)
                _staying.Add((one, two));
        }

        _events.RemoveRange(0, count);
    }

    private void Check(Collider collider)
    {
        for (var i = collider.Touching.Count - 1; i >= 0; i--)
        {
            var other = collider.Touching[i];
            if (!rules.CanNotice(collider, other) || !Overlap(collider, other))
                Leave(collider, other);
        }

        var search = new NewcomerSearch(collider, this);
        index.Tree.Search(collider.Box, rules.MaskOf(collider.Layer), ref search);
    }

    private void Check(Rigidbody body)
    {
        solver.LookAround(body);
        foreach (var own in body.Colliders)
        {
            for (var i = own.Touching.Count - 1; i >= 0; i--)
            {
                var other = own.Touching[i];
                if (!rules.CanNotice(own, other) || !Overlap(own, other))
                    Leave(own, other);
            }
        }

        foreach (var (own, other) in body.Surroundings.Triggers)
            Meet(own, other);

        if (Roaming.Count == 0)
            return;

        foreach (var own in body.Colliders)
        {
            foreach (var other in Roaming)
                MeetIfNoticed(own, other);

            if (!own.IsTrigger)
                continue;

            foreach (var stranger in solver.Bodies)
            {
                foreach (var other in stranger.Colliders)
                    MeetIfNoticed(own, other);
            }
        }
    }

    private Collider At(int item) => index[item];

    private void MeetIfNoticed(Collider own, Collider other)
    {
        if (rules.CanNotice(own, other))
            Meet(own, other);
    }

    private void Meet(Collider one, Collider two)
    {
        if (!Overlap(one, two) || one.Touching.Contains(two))
            return;

        one.Touching.Add(two);
        two.Touching.Add(one);
        // A pair that separated and met again since the last step must not be on the list twice.
        _ = _staying.Remove((one, two)) || _staying.Remove((two, one));
        _events.Add(new TriggerEvent(EventKind.Enter, one, two));
    }

    private void Leave(Collider one, Collider two)
    {
        one.Touching.Remove(two);
        two.Touching.Remove(one);
        _events.Add(new TriggerEvent(EventKind.Exit, one, two));
    }

    private static bool Overlap(Collider one, Collider two)
    {
        if (two.Surface is { } mesh)
            return mesh.Overlaps(ShapeNow(one));

        return one.Surface is { } other ? other.Overlaps(ShapeNow(two)) : ShapeTests.Overlap(ShapeNow(one), ShapeNow(two));
    }

    /// <summary>The shape at its place after the present step, to which the transform may not have moved yet.</summary>
    private static RoundedBox ShapeNow(Collider collider) =>
        collider.AttachedBody is { IsSimulated: true } body ? collider.ShapeOnBody.Moved(body.Position) : collider.Shape;

    /// <summary>Calls the listeners of one collider; true if one of them wants an event in every step.</summary>
    private bool Tell(EventKind kind, Collider side, Collider other)
    {
        FindListeners(side);
        var wantsStay = false;
        for (var i = 0; i < _listeners.Count; i++)
        {
            var listener = _listeners[i];
            wantsStay |= listener is ITriggerStayListener;
            if (!listener.Exists())
                continue;

            try
            {
                if (kind == EventKind.Enter)
                    listener.OnTriggerEnter(other);
                else if (kind == EventKind.Exit)
                    listener.OnTriggerExit(other);
                else if (listener is ITriggerStayListener stayListener)
                    stayListener.OnTriggerStay(other);
            }
            catch (Exception exception)
            {
                Log.Exception(exception);
            }
        }

        _listeners.Clear();
        return wantsStay;
    }

    private void FindListeners(Collider side)
    {
        for (var level = side.Transform; level.Exists(); level = level.Parent)
        {
            level.SceneObject.GetComponents(_listeners);
            if (_listeners.Count > 0 || (side.AttachedBody.Exists() && level == side.AttachedBody.Transform))
                return;
        }
    }

    private readonly struct NewcomerSearch(Collider collider, TriggerTracker tracker) : ITreeVisitor
    {
        public float Visit(int item, float distance)
        {
            // Dynamic bodies near the change were woken and test their colliders themselves.
            var other = tracker.At(item);
            if (other.AttachedBody is not { IsSimulated: true })
                tracker.MeetIfNoticed(collider, other);

            return distance;
        }
    }
}
