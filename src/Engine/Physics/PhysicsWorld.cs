namespace Engine.Physics;

/// <summary>All colliders and bodies of a runtime: steps them, tells triggers, and answers questions about space.</summary>
/// <remarks>Get it with <c>Runtime.Current.Get&lt;PhysicsWorld&gt;()</c>. Steady use allocates nothing.</remarks>
public sealed partial class PhysicsWorld : IRuntimeService
{
    internal const float FarthestDistance = 1e6f;

    private readonly CollisionRules _rules = new();
    private readonly ColliderIndex _index = new();
    private readonly BodySolver _solver;
    private readonly TriggerTracker _triggers;
    private readonly List<Collider> _altered = [];
    private readonly List<Collider> _below = [];
    private bool _isGivingPoses;

    public PhysicsWorld()
    {
        _solver = new BodySolver(_index, _rules);
        _triggers = new TriggerTracker(_index, _rules, _solver);
    }

    /// <summary>The engine steps physics in its fixed step; a match switches this off and steps by itself.</summary>
    public bool StepsAutomatically { get; set; } = true;

    /// <summary>What queries do about triggers when they do not say it themselves.</summary>
    public bool QueriesHitTriggers { get; set; } = true;

    void IRuntimeService.Attach(Runtime runtime) =>
        runtime.Loop.On(FramePhase.FixedStep, () =>
        {
            if (!StepsAutomatically)
                return;

            PushTransforms();
            Step(runtime.Time.FixedStep);
        });

    /// <summary>Moves every dynamic body to where its transform was put since the two last agreed.</summary>
    public void PushTransforms()
    {
        foreach (var body in _solver.Bodies)
            body.TakeWrittenPose();
    }

    /// <summary>Moves the bodies for some seconds, frees them of every overlap, lets their transforms follow and tells the triggers.</summary>
    public void Step(float seconds)
    {
        ApplyChanges();
        _solver.Step(seconds);
        _triggers.Update();
        _isGivingPoses = true;
        foreach (var body in _solver.Bodies)
        {
            if (body.IsUnsettled)
                body.IsUnsettled = body.GivePose();
        }

        _isGivingPoses = false;
        _triggers.Notify();
    }

    /// <summary>The layers that a layer collides with, as a mask.</summary>
    public int GetCollisionMask(int layer) => (int)_rules.MaskOf(layer);

    /// <summary>Lets two layers collide, or pass through each other unnoticed.</summary>
    public void SetLayerCollision(int layer, int other, bool collide)
    {
        if (!_rules.Set(layer, other, collide))
            return;

        foreach (var collider in _index.All)
        {
            if (collider is not null)
                Alter(collider);
        }
    }

    /// <summary>Lets two single colliders pass through each other unnoticed, or collide again.</summary>
    public void IgnoreCollision(Collider one, Collider two, bool ignore = true)
    {
        if (!_rules.Ignore(one, two, ignore))
            return;

        Alter(one);
        Alter(two);
    }

    /// <summary>Every working collider of some layers, oldest first.</summary>
    public List<Collider> FindColliders(int layerMask = AllLayers)
    {
        ApplyChanges();
        var found = new List<Collider>();
        foreach (var collider in _index.All)
        {
            if (collider is not null && (layerMask >> collider.Layer & 1) != 0)
                found.Add(collider);
        }

        found.Sort(static (one, two) => one.InstanceId.CompareTo(two.InstanceId));
        return found;
    }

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
        while (body.Colliders.Count > 0)
        {
            var collider = body.Colliders[^1];
            Detach(collider);
            Alter(collider);
        }
    }

    /// <summary>Sorts a body in again after it became kinematic or dynamic.</summary>
    internal void Reattach(Rigidbody body)
    {
        Remove(body);
        Add(body);
    }

    /// <summary>Hears that a collider's transform changed.</summary>
    internal void Follow(Collider collider)
    {
        if (_isGivingPoses && collider.AttachedBody is { IsSimulated: true })
            _index.NoteMove(collider);
        else
            Alter(collider);
    }

    /// <summary>Looks at a collider again before the next step or query.</summary>
    internal void Alter(Collider collider)
    {
        if (collider.IsAltered)
            return;

        collider.IsAltered = true;
        _altered.Add(collider);
    }

    private void AlterBelow(Rigidbody body)
    {
        _below.Clear();
        body.SceneObject.GetComponentsInChildren(_below);
        foreach (var collider in _below)
            Alter(collider);
    }

    private void ApplyChanges()
    {
        for (var i = 0; i < _altered.Count; i++)
        {
            _altered[i].IsAltered = false;
            if (_altered[i].World == this)
                Apply(_altered[i]);
        }

        _altered.Clear();
    }

    private void Apply(Collider collider)
    {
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
        if (body is null)
            return;

        // By age, so that neither the order of changes nor that of activation decides which shape a body has.
        var place = body.Colliders.Count;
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
        if (collider.AttachedBody is not { } body)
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

    /// <summary>Lets the bodies around look again after scenery came, went or moved.</summary>
    private void WakeNear(Collider collider, in Aabb box)
    {
        if (collider.AttachedBody is { IsSimulated: true })
            return;

        foreach (var body in _solver.Bodies)
        {
            if (!body.Surroundings.Region.Touches(box))
                continue;

            body.Surroundings.Invalidate();
            body.IsUnsettled = true;
        }
    }
}
