using System.Numerics;
using Engine.Physics;
using Game.Match.Simulation;
using Game.Match.Weapons;
using Game.Platform.Geometry;

namespace Game.Match.Abilities;

/// <summary>Fires a projectile, straight ahead or in a lob to the point at which the player aims.</summary>
/// <remarks>Server and clients compute the same flight. Only the server decides about hits, and tells the clients when one ends the flight.</remarks>
public sealed partial class ShootProjectileNode : AbilityNodeBase
{
    /// <summary>The projectile starts at this multiple of its speed and slows down to 0.2 times its speed.</summary>
    private const float FirstSpeed = 1.8f;
    private const float SpeedLoss = 0.8f;

    private const int MostHitsPerTick = 10;

    /// <summary>A lob lands this far before a wall, in world units, where the wall protects the targets behind it.</summary>
    private const float DistanceToWall = 0.1f;

    private const float Tolerance = 0.001f;

    private readonly Collider[] _colliders = new Collider[MostHitsPerTick];
    private readonly HashSet<int> _alreadyHit = [];
    private AbilitySystem? _abilitySystem;
    private PooledSceneObjectInfo? _projectile;
    private Vector3 _origin;
    private Vector3 _direction;
    private float _speedPerTick;
    private float _maxRange;
    private float _range;
    private int _spawnTick;
    private int _flightTicks;
    private int _id;
    private float _hitShare;
    private AbilitySystemProjectileController? _pool;
    private bool _shouldExit;

    [Dependency] private partial PhysicsWorld Physics { get; }

    /// <summary>Template that gives the projectile its look.</summary>
    [Field(Alias = "template")] public InputDataPort<SceneObject> RendererTemplate { get; set; } = new();

    /// <summary>Speed in world units per second.</summary>
    [Field] public InputDataPort<float> Speed { get; set; } = new();

    [Field] public InputDataPort<float> MaxRange { get; set; } = new();

    /// <summary>Direction of the shot. A direction shorter than 1 shortens the range.</summary>
    [Field] public InputDataPort<Vector3> Direction { get; set; } = new();

    [Field] public InputDataPort<float> Radius { get; set; } = new();

    [Field(Alias = "layer")] public InputDataPort<LayerMask> CollisionLayer { get; set; } = new();

    [Field] public InputDataPort<bool> DestroyOnExit { get; set; } = new(true);

    [Field] public InputDataPort<bool> StopOnHit { get; set; } = new(true);

    [Field(Alias = "offset")] public InputDataPort<Vector3> OriginOffsetData { get; set; } = new();

    /// <summary>Start of the flight, used if <see cref="UseOrigin"/> is set. Otherwise the flight starts at the player.</summary>
    [Field] public InputDataPort<Vector3> Origin { get; set; } = new();

    [Field] public bool UseOrigin { get; set; }

    /// <summary>Whether the offset is relative to the direction of the shot, which is its Z axis.</summary>
    [Field] public bool LocalOffset { get; set; }

    /// <summary>
    /// Whether to fly in a lob. The length of the direction sets the range, up to the first
    /// obstacle. The projectile lies where it lands until it hits something.
    /// </summary>
    [Field] public bool IsParabola { get; set; }

    /// <summary>Whether to end a lob when it lands.</summary>
    [Field] public bool ScheduleUnspawn { get; set; }

    /// <summary>Whether to let the player's <see cref="AbilitySystemProjectileController"/> show the projectile.</summary>
    [Field] public bool UseProjectilePool { get; set; }

    /// <summary>Whether to let the server create the visible projectile, for graphs that only the server runs.</summary>
    [Field] public bool SpawnRendererByServer { get; set; }

    [Field(Alias = "projectile")] public OutputDataPort<PooledSceneObjectInfo> OutputProjectile { get; set; } = OutputDataPort<PooledSceneObjectInfo>.Unwired;

    /// <summary>Share of the maximum range after which the projectile hit, from 0 to 1.</summary>
    [Field(Alias = "hitRange")] public OutputDataPort<float> OutputHitRange { get; set; } = OutputDataPort<float>.Unwired;

    /// <summary>Range of this shot in world units.</summary>
    [Field(Alias = "reach")] public OutputDataPort<float> OutputHitMaxRange { get; set; } = OutputDataPort<float>.Unwired;

    /// <summary>Colliders that the projectile has hit.</summary>
    [Field(Alias = "hits")] public OutputDataPort<HashSet<int>> OutputTargetsHit { get; set; } = OutputDataPort<HashSet<int>>.Unwired;

    [Field(Alias = "onSpawn")] public List<DamageDealtCallbackNode> OnProjectileSpawned { get; set; } = [];

    [Field(Alias = "onHit")] public List<DamageDealtCallbackNode> OnProjectileHit { get; set; } = [];

    private Vector3 Position => _projectile!.Instance.Transform.Position;

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        _direction = abilityInstance.GetData(Direction);
        _origin = FindOrigin(abilitySystem, abilityInstance);
        _maxRange = abilityInstance.GetData(MaxRange);
        _range = IsParabola ? FindLobRange(abilitySystem, abilityInstance) : _maxRange;
        abilityInstance.SetData(OutputHitMaxRange, _range);
        _speedPerTick = abilityInstance.GetData(Speed) / GameConstants.TicksPerSecond;
        _shouldExit = !(_speedPerTick > 0) || !(_range > 0);
        if (_shouldExit)
            return;

        // A loop may fire this node again while its last projectile still flies.
        OnBreak(abilitySystem, abilityInstance);
        _alreadyHit.Clear();
        _hitShare = 0;
        _pool = UseProjectilePool ? abilitySystem.GetComponent<AbilitySystemProjectileController>() : null;
        if (UseProjectilePool && !_pool.Exists())
        {
            _shouldExit = true;
            return;
        }

        _flightTicks = (int)MathF.Ceiling(_range / _speedPerTick);
        _spawnTick = abilityInstance.Tick;
        _id = abilityInstance.GetStepId(this);
        _abilitySystem = abilitySystem;
        abilitySystem.OnShouldExit += EndByServer;

        var template = abilityInstance.GetData(RendererTemplate);
        var carrier = new SceneObject("Projectile(AbilitySystem)");
        carrier.Transform.Position = _origin;
        _projectile = new PooledSceneObjectInfo(template.Exists() ? template.Name : "", carrier);
        if (_direction.ToDirection() is var ahead && ahead != Vector3.Zero)
            carrier.Transform.LookAt(_origin + ahead);

        if (_pool.Exists())
        {
            if (GameCore.IsClient || SpawnRendererByServer)
                _pool.InstantiateProjectile(_id, Describe(abilitySystem));
        }
        else if (template.Exists())
            ProjectileNodeUtils.Show(carrier, template);

        OnProjectileSpawned.Raise(abilityInstance, AffectedTarget.GetTarget(carrier));
        abilityInstance.SetData(OutputProjectile, _projectile);
    }

    public override void OnTick(AbilitySystem abilitySystem, int tick, IAbilityInstance abilityInstance)
    {
        if (_shouldExit)
            return;

        var ticks = Math.Clamp(tick - _spawnTick, 0, _flightTicks);
        if (abilitySystem.IsServer)
            FlyTo(PlaceAfter(ticks), abilitySystem, abilityInstance);
        else
            _projectile!.Instance.Transform.Position = PlaceAfter(ticks);

        var hasLanded = tick - _spawnTick >= _flightTicks;
        if (IsParabola ? !(hasLanded && ScheduleUnspawn) : !hasLanded && Vector3.Distance(_origin, Position) < _maxRange - Tolerance)
            return;

        abilityInstance.SetData(OutputHitRange, 1);
        _shouldExit = true;
    }

    public override bool ShouldExit(AbilitySystem abilitySystem, IAbilityInstance abilityInstance) => _shouldExit;

    public override void OnExit(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        StopListening();
        if (_projectile != null && abilityInstance.GetData(DestroyOnExit))
        {
            ProjectileNodeUtils.Destroy(_projectile);
            if (_pool.Exists())
                _pool.NotifyHit(_id, _hitShare);
        }

        abilityInstance.SetData(OutputTargetsHit, _alreadyHit);
    }

    public override void OnBreak(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        StopListening();
        if (_projectile != null)
            ProjectileNodeUtils.Destroy(_projectile);
    }

    private void EndByServer(int shot) => _shouldExit |= shot == _id;

    private void StopListening()
    {
        if (_abilitySystem.Exists())
            _abilitySystem.OnShouldExit -= EndByServer;
    }

    private Vector3 FindOrigin(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        var origin = UseOrigin ? abilityInstance.GetData(Origin) : abilitySystem.Transform.Position;
        var offset = abilityInstance.GetData(OriginOffsetData);
        if (!LocalOffset)
            return origin + offset;

        var ahead = _direction.ToDirection();
        return origin + Vector3.Cross(Vector3.UnitY, ahead) * offset.X + Vector3.UnitY * offset.Y + ahead * offset.Z;
    }

    private float FindLobRange(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        var direction = _direction.ToDirection();
        if (direction == Vector3.Zero)
            return _maxRange;

        var aimed = Math.Clamp(_maxRange * _direction.Length(), 0, _maxRange);
        return GameplayHelper.MeasureWay(abilityInstance.GetData(CollisionLayer).Bits, abilitySystem.Transform.Position, direction, aimed, DistanceToWall);
    }

    private Vector3 PlaceAfter(int ticks)
    {
        var distance = _speedPerTick * (FirstSpeed * ticks - SpeedLoss / _flightTicks * ticks * ticks);
        return _origin + (IsParabola ? _direction.ToDirection() * Math.Min(distance, _range) : _direction * distance);
    }

    /// <summary>Moves the projectile in small steps, so that a fast one does not skip a target within a tick.</summary>
    private void FlyTo(Vector3 place, AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        const int mostSteps = 8;
        var from = Position;
        var thickness = 2 * abilityInstance.GetData(Radius);
        var steps = thickness > 0 && !IsParabola ? Math.Clamp((int)MathF.Ceiling(Vector3.Distance(from, place) / thickness), 1, mostSteps) : 1;
        for (var step = 1; step <= steps && !_shouldExit; step++)
        {
            _projectile!.Instance.Transform.Position = Vector3.Lerp(from, place, step / (float)steps);
            HitWhatIsHere(abilitySystem, abilityInstance);
        }
    }

    /// <summary>
    /// Hits all targets that the projectile touches. A projectile that stops
    /// at its first hit still hits the others that it touches in this tick.
    /// </summary>
    private void HitWhatIsHere(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        var count = Physics.OverlapSphere(Position, abilityInstance.GetData(Radius), _colliders, abilityInstance.GetData(CollisionLayer).Bits);
        foreach (var collider in _colliders.AsSpan(0, count))
        {
            if (!ProjectileNodeUtils.ShouldHit(abilityInstance, collider, _alreadyHit))
                continue;

            _alreadyHit.Add(collider.InstanceId);
            _hitShare = ShareOf(collider.ClosestPoint(Position));
            var target = AffectedTarget.GetTarget(collider.SceneObject);
            if (target.HasHealthController)
            {
                abilityInstance.SetData(OutputHitRange, ShareOf(target.HitPointPosition));
                OnProjectileHit.Raise(abilityInstance, target);
            }

            if (!abilityInstance.GetData(StopOnHit) || _shouldExit)
                continue;

            abilityInstance.SetData(OutputHitRange, ShareOf(Position));
            abilitySystem.RpcShouldExit(_id);
            _shouldExit = true;
        }
    }

    private AbilitySystemProjectileProperties Describe(AbilitySystem abilitySystem) => new(
        _origin,
        IsParabola ? _direction.ToDirection() : _direction,
        FinalPosition: default,
        _speedPerTick * GameConstants.TicksPerSecond,
        _range,
        abilitySystem.NetId,
        MainPlayerNetId: 0);

    private float ShareOf(Vector3 place) => Math.Clamp(Vector3.Distance(_origin, place) / _maxRange, 0, 1);
}
