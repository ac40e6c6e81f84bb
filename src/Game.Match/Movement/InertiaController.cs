using System.Numerics;
using Engine.Network;
using Engine.Physics;
using Game.Match.Animals;
using Game.Match.Arena;
using Game.Match.Drops;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Network;
using Game.Match.Simulation;
using Game.Platform.Geometry;

namespace Game.Match.Movement;

/// <summary>Makes a character slide on ice by adding a part of its last movement to the next one, on the server and on its owner's client.</summary>
[Reusable]
public sealed partial class InertiaController : GameNetworkBehaviour, IGameFixedUpdateObserver, IIce, IHealth
{
    [Dependency] private partial PhysicsWorld Physics { get; }

    private const float MaxInertia = 0.6f;
    private const float ShortestWay = 0.00001f;

    /// <summary>Speed in world units per tick above which the character counts as sliding.</summary>
    private const float SlidingInertia = 0.01f;

    /// <summary>The square of the smallest inertia that moves the character.</summary>
    private const float LeastInertia = 0.000025f;

    private const int MostDroppablesUnderfoot = 10;

    /// <summary>Whether the character slides on ice.</summary>
    [Field] private bool _affectedByInertia;

    private readonly Collider[] _droppableCollidersOnPlayer = new Collider[MostDroppablesUnderfoot];
    private MovementController _movementController = null!;
    private PlayerLatencyController? _latencyController;
    private BiomeController? _biomeController;
    private GameInventoryController? _inventory;
    private IIce[] _observers = [];
    private IceHelperData? _iceHelper;
    private float _playerRadius;
    private int _ticksToCheckIsOnDroppable;
    private int _ticksToCheckIsOnDroppableCounter;
    private bool _isOnTopOfEligibleDroppable;
    private bool _isInEnvironmentWithInertia;
    private bool _forceEnableInertia;

    /// <summary>Keeps the character from sliding on ice: during some specials, and while it is dead.</summary>
    private SharedSwitch _grip;

    private Vector2 _inertiaLastPosition;
    private Vector2 _inertiaVector;

    /// <summary>The share of the previous inertia that is kept in each tick while the character slows down, from 0 to 1.</summary>
    [Field] public float BreakFactor { get; set; } = 0.05f;

    /// <summary>The share of the previous inertia that is kept in each tick while the character speeds up, from 0 to 1.</summary>
    [Field] public float AccelerateFactor { get; set; } = 0.1f;

    /// <summary>The factor from the character's movement to its inertia.</summary>
    [Field] public float MultiplierBase { get; set; } = 1.4f;

    [Sync] private partial float InertiaMultiplier { get; set; }

    protected override float SendInterval => 0;

    private Vector2 Ground => new(Transform.Position.X, Transform.Position.Z);

    private float InertialMultiplier =>
        _isOnTopOfEligibleDroppable && _iceHelper.Exists() && _biomeController.Exists() && _biomeController.CurrentBiome == BiomeType.Ice
            ? InertiaMultiplier * (1 - _iceHelper.InertiaDecreasePercent)
            : InertiaMultiplier;

    public void SetInertiaPercentage(float inertiaPercentage) => InertiaMultiplier = inertiaPercentage;

    /// <summary>Keeps the character from sliding on ice, or takes this back. Calls are counted: each caller that ends the sliding must allow it again.</summary>
    public void SetAffectedByInertia(bool affectedByInertia) => _grip.Set(!affectedByInertia);

    /// <summary>Lets the character slide on any ground.</summary>
    public void ForceEnableInertia(bool forceEnableInertia) => _forceEnableInertia = forceEnableInertia;

    public void OnEnterIce() => _isInEnvironmentWithInertia = true;

    public void OnExitIce() => _isInEnvironmentWithInertia = false;

    public void OnStartSliding()
    {
    }

    public void OnStopSliding()
    {
    }

    public void OnDied(SceneObject? attacker, ChangeHealthOrigin killerWeapon) => SetAffectedByInertia(false);

    public void OnRespawn() => SetAffectedByInertia(true);

    public void FixedUpdateLoop()
    {
        if (!IsServer)
            return;

        var canSlide = (_affectedByInertia && !_grip.IsOn && _isInEnvironmentWithInertia) || _forceEnableInertia;
        LookUnderfoot(canSlide);
        if (canSlide)
            Slide();
        else
            _inertiaVector = Vector2.Zero;

        _inertiaLastPosition = Ground;
    }

    [TargetCall] public partial void TargetAddInertia(Vector2 dir, int tick);

    private void OnTargetAddInertia(Vector2 dir, int tick) => _movementController.AddMovementModifier(dir, tick, tick);

    protected override void AwakeCallback()
    {
        InertiaMultiplier = 1;
        _movementController = GetComponent<MovementController>()!;
        _latencyController = GetComponent<PlayerLatencyController>();
        _biomeController = GetComponent<BiomeController>();
        _inventory = GetComponent<GameInventoryController>();
        _playerRadius = GetComponent<CapsuleCollider>()!.Radius;
        _iceHelper = GameCore.Config.Find<IceHelperData>();
        if (_iceHelper.Exists())
            _ticksToCheckIsOnDroppable = _random.Range(_iceHelper.MinTicksToCheckIsOnDroppable, _iceHelper.MaxTicksToCheckIsOnDroppable);
    }

    protected override void StartCallback()
    {
        _observers = GetComponents<IIce>();
        _inertiaLastPosition = Ground;
    }

    private void LookUnderfoot(bool canSlide)
    {
        if (++_ticksToCheckIsOnDroppableCounter < _ticksToCheckIsOnDroppable)
            return;

        _ticksToCheckIsOnDroppableCounter = 0;
        _isOnTopOfEligibleDroppable = false;
        if (!canSlide)
            return;

        var found = Physics.OverlapSphere(
            Transform.Position, _playerRadius, _droppableCollidersOnPlayer.AsSpan(), GameplayHelper.DroppableMask);
        foreach (var collider in _droppableCollidersOnPlayer.AsSpan(0, found))
            _isOnTopOfEligibleDroppable |= collider.GetComponent<DroppableController>() is { } droppable && droppable.IsEligibleInventory(_inventory);
    }

    private void Slide()
    {
        var moved = Ground - _inertiaLastPosition;
        var factor = moved.LengthSquared() > _inertiaVector.LengthSquared() ? AccelerateFactor : BreakFactor;
        var way = moved + (_inertiaVector - moved) * Math.Clamp(factor, 0, 1);
        var length = way.Length();
        var direction = length > ShortestWay ? way / length : Vector2.Zero;
        _inertiaVector = direction * (Math.Clamp(length * MultiplierBase, 0, MaxInertia) * InertialMultiplier);

        var isSliding = _inertiaVector.Length() >= SlidingInertia;
        foreach (var observer in _observers)
        {
            if (isSliding)
                observer.OnStartSliding();
            else
                observer.OnStopSliding();
        }

        if (_inertiaVector.LengthSquared() > LeastInertia)
            Apply(_inertiaVector, Tick + (_latencyController.Exists() ? _latencyController.TicksLatency : 0));
    }

    private void Apply(Vector2 inertia, int tick)
    {
        _movementController.AddMovementModifier(inertia, tick, tick);
        if (!GameCore.IsClient && IsConnectionReady)
            TargetAddInertia(inertia, tick);
    }
}
