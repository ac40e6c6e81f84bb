/*
 * Moves an existing projectile toward its player by a fixed distance per tick, until it is near
 * enough, out of time or gone. OnEnter reads the inputs that stay fixed, OnTick moves the
 * projectile, looks for a hit and sets the flag that ShouldExit returns, and OnExit or OnBreak
 * cleans up. The fields describe a single run, so OnEnter has to come first. A second, independent
 * node destroys an object given by its input.
 */
using System.Numerics;
using Engine.Physics;
using Game.Match.Simulation;
using Game.Platform.Geometry;

namespace Game.Match.Abilities;

/// <summary>Makes a projectile fly back to its player. It hits targets on the way and passes through them.</summary>
public sealed partial class ReturnProjectileNode : AbilityNodeBase
{
    private const int MostColliders = 10;

    private readonly Collider[] _colliders = new Collider[MostColliders];
    private PooledSceneObjectInfo? _projectile;
    /// <summary>
    /// Instance ids of colliders, not of players or objects. Those in the input count as hit from
    /// the start.
    /// </summary>
    private HashSet<int> _alreadyHit = [];
    private float _speedPerTick;
    private int _lastTick;
    private bool _shouldExit;

    [Dependency] private partial PhysicsWorld Physics { get; }

    [Field] public InputDataPort<PooledSceneObjectInfo> Projectile { get; set; } = new();

    [Field(Alias = "hits")] public InputDataPort<HashSet<int>> AlreadyHitTargets { get; set; } = new();

    /// <summary>Speed in world units per second.</summary>
    [Field] public InputDataPort<float> Speed { get; set; } = new();

    [Field] public InputDataPort<float> Radius { get; set; } = new();

    [Field(Alias = "layer")] public InputDataPort<LayerMask> CollisionLayer { get; set; } = new();

    [Field] public InputDataPort<bool> DestroyOnExit { get; set; } = new(true);

    /// <summary>Offset from the player's position, in world units.</summary>
    [Field(Alias = "offset")] public InputDataPort<Vector3> TargetOffset { get; set; } = new();

    /// <summary>Maximum duration in seconds; 0 for no limit.</summary>
    [Field] public InputDataPort<float> MaxLifetime { get; set; } = new();

    /// <summary>Distance to the player at which the projectile has arrived, in world units.</summary>
    [Field(Alias = "distance")] public InputDataPort<float> DistanceOffset { get; set; } = new();

    [Field(Alias = "result")] public OutputDataPort<PooledSceneObjectInfo> OutputProjectile { get; set; } = OutputDataPort<PooledSceneObjectInfo>.Unwired;

    [Field(Alias = "onHit")] public List<DamageDealtCallbackNode> OnProjectileHit { get; set; } = [];

    [Field(Alias = "onReturn")] public List<DamageDealtCallbackNode> OnProjectileReturn { get; set; } = [];

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        _projectile = abilityInstance.GetData(Projectile);
        // Without a projectile the other fields are not set; OnTick tests this flag first and so
        // does not touch the missing projectile.
        _shouldExit = _projectile == null || !_projectile.Instance.Exists();
        if (_shouldExit)
            return;

        _alreadyHit = abilityInstance.GetData(AlreadyHitTargets) ?? [];
        // Units per second become units per tick: at 30 ticks per second, a speed of 15 would give
        // 0.5.
        _speedPerTick = abilityInstance.GetData(Speed) / GameConstants.TicksPerSecond;
        var lifetime = abilityInstance.GetData(MaxLifetime);
        _lastTick = lifetime > 0 ? abilityInstance.Tick + GameCore.ToTicksFromSeconds(lifetime) : int.MaxValue;
        abilityInstance.SetData(OutputProjectile, _projectile);
    }

    public override void OnTick(AbilitySystem abilitySystem, int tick, IAbilityInstance abilityInstance)
    {
        if (_shouldExit || !_projectile!.Instance.Exists())
        {
            _shouldExit = true;
            return;
        }

        var projectile = _projectile.Instance.Transform;
        // Worked out again in each tick, so the projectile follows a moving player.
        var target = abilitySystem.Transform.Position + abilityInstance.GetData(TargetOffset);
        var way = target - projectile.Position;
        // Lands on the target when the rest is no longer than one step, which prevents
        // overshooting and avoids taking a direction from a zero vector. With a step of 0.5, a
        // distance of 0.3 becomes 0 and a distance of 2 becomes 1.5.
        projectile.Position = way.Length() <= _speedPerTick ? target : projectile.Position + way.ToDirection() * _speedPerTick;
        if (OnProjectileHit.Count > 0)
            HitFirst(projectile.Position, abilityInstance);

        // Measured after the move, so even a DistanceOffset of 0 is met once the projectile has
        // landed on the target.
        _shouldExit = Vector3.Distance(projectile.Position, target) <= abilityInstance.GetData(DistanceOffset) || tick >= _lastTick;
    }

    public override bool ShouldExit(AbilitySystem abilitySystem, IAbilityInstance abilityInstance) => _shouldExit;

    public override void OnExit(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        if (_projectile == null || !_projectile.Instance.Exists())
            return;

        // Comes before the destruction, as the callbacks get the projectile as their target. They
        // are also raised when time ran out before the projectile arrived.
        OnProjectileReturn.Raise(abilityInstance, AffectedTarget.GetTarget(_projectile.Instance));
        if (abilityInstance.GetData(DestroyOnExit))
            ProjectileNodeUtils.Destroy(_projectile);
    }

    /// <summary>
    /// An interrupted run destroys the projectile whatever DestroyOnExit says, and raises no return
    /// callbacks.
    /// </summary>
    public override void OnBreak(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        if (_projectile != null)
            ProjectileNodeUtils.Destroy(_projectile);
    }

    /// <summary>Hits only one target in a tick. If there are more, they are hit in the next ticks.</summary>
    private void HitFirst(Vector3 position, IAbilityInstance abilityInstance)
    {
        var count = Physics.OverlapSphere(position, abilityInstance.GetData(Radius), _colliders, abilityInstance.GetData(CollisionLayer).Bits);
        // The array is reused, so entries from count on may be left over from earlier ticks.
        foreach (var collider in _colliders.AsSpan(0, count))
        {
            if (!ProjectileNodeUtils.ShouldHit(abilityInstance, collider, _alreadyHit))
                continue;

            // Makes later ticks skip this collider, so that another one in the sphere gets its
            // turn.
            _alreadyHit.Add(collider.InstanceId);
            OnProjectileHit.Raise(abilityInstance, AffectedTarget.GetTarget(collider.SceneObject));
            return;
        }
    }
}

/// <summary>Destroys an object that the ability has created.</summary>
public sealed partial class ReturnSceneObjectToPoolNode : SingleExecutionAbilityNode
{
    [Field(Alias = "what")] public InputDataPort<SceneObject> SceneObject { get; set; } = new();

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        // The var pattern also matches null, so Exists alone decides whether there is something to
        // destroy.
        if (abilityInstance.GetData(SceneObject) is var thing && thing.Exists())
            thing.Destroy();
    }
}
