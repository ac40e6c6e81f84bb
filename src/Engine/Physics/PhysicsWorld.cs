namespace Engine.Physics;

/// <summary>All colliders and bodies of a runtime: moves bodies, notifies triggers, and answers spatial queries.</summary>
/// <remarks>Get it with <c>Runtime.Current.Get&lt;PhysicsWorld&gt;()</c>. It does not allocate once its buffers have grown.</remarks>
public sealed partial class PhysicsWorld : IRuntimeService
{
    internal const float FarthestDistance = 1e6f;

    private readonly CollisionRules _rules = new();
    private readonly ColliderIndex _index = new();
    private readonly BodySolver _solver;
    private readonly TriggerTracker _triggers;
    private bool _isGivingPoses;

    public PhysicsWorld()
    {
        _solver = new BodySolver(_index, _rules);
        _triggers = new TriggerTracker(_index, _rules, _solver);
    }

    /// <summary>Whether the engine steps physics in its fixed step; a match turns this off and calls <see cref="Step"/> itself.</summary>
    public bool StepsAutomatically { get; set; } = true;

    /// <summary>Whether queries find triggers by default.</summary>
    public bool QueriesHitTriggers { get; set; } = true;

    void IRuntimeService.Attach(Runtime runtime)
    {
        _rules.Take(runtime.Get<LayerNames>());
        runtime.Loop.On(FramePhase.FixedStep, () =>
        {
            if (!StepsAutomatically)
                return;

            PushTransforms();
            Step(runtime.Time.FixedStep);
        });
    }

    /// <summary>Moves dynamic bodies to their transforms, if code has changed these since the last step.</summary>
    public void PushTransforms()
    {
        foreach (var body in _solver.Bodies)
            body.TakeWrittenPose();
    }

    /// <summary>Moves the bodies for some seconds, separates overlapping ones, updates their transforms and notifies triggers.</summary>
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

    /// <summary>Sets whether two layers collide; otherwise their colliders ignore each other, also as triggers.</summary>
    public void SetLayerCollision(int layer, int other, bool collide)
    {
        if (!_rules.Set(layer, other, collide))
            return;

        foreach (var collider in _index.All)
        {
            if (collider.Exists())
                Alter(collider);
        }
    }

    /// <summary>Sets whether two single colliders ignore each other, also as triggers.</summary>
    public void IgnoreCollision(Collider one, Collider two, bool ignore = true)
    {
        if (!_rules.Ignore(one, two, ignore))
            return;

        Alter(one);
        Alter(two);
    }

    /// <summary>All active colliders of some layers, oldest first.</summary>
    public List<Collider> FindColliders(int layerMask = AllLayers)
    {
        ApplyChanges();
        var found = new List<Collider>();
        foreach (var collider in _index.All)
        {
            if (collider.Exists() && (layerMask >> collider.Layer & 1) != 0)
                found.Add(collider);
        }

        found.Sort(static (one, two) => one.InstanceId.CompareTo(two.InstanceId));
        return found;
    }
}
