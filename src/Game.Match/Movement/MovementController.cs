using System.Numerics;
using Engine.Network;
using Engine.Physics;
using Game.Match.Animals;
using Game.Match.Arena;
using Game.Match.Health;
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Status;
using Game.Match.Weapons;

namespace Game.Match.Movement;

/// <summary>Moves a character: the only way in which anything may move one.</summary>
/// <remarks>
/// A character has three kinds of copies. The server's decides. The owner's runs the same moves and forces at once and
/// is corrected when it stays wrong. Every other copy only shows what the server had. What is moved when is kept by
/// tick, so that a move or force which comes late is put in its place and the ticks since then run again.
/// </remarks>
public sealed partial class MovementController
    : GameNetworkBehaviour, IGameFixedUpdateObserver, IGamePhysicsObserver, ILake, IHit, IHealth, IAimWeapon
{
    [Dependency] private partial AssetDatabase Assets { get; }
    [Dependency] private partial LayerNames LayerNames { get; }
    [Dependency] private partial GameCore Core { get; }
    [Dependency] private partial NetworkClient NetworkClient { get; }

    /// <summary>Units per second on the ground.</summary>
    [Field(Alias = "speed")] public float RawSpeed { get; private set; } = 4.2f;

    /// <summary>Units per second in water.</summary>
    [Field(Alias = "lakeSpeed")] public float WaterSpeed { get; private set; } = 2;

    /// <summary>Nothing knocks the character back.</summary>
    [Field] private bool _ignoreKnockBack;

    private Rigidbody _rigidbody = null!;
    private GamePhysics _gamePhysics = null!;
    private PlayerController? _playerController;
    private PlayerLatencyController? _latencyController;
    private HealthController? _healthController;
    private AttackReceiverController? _attackReceiverController;
    private MovementEntityInterpolationController? _movementControllerObserver;
    private IMovement[] _observers = [];

    /// <summary>Changes leave with every tick, or locks and speeds would begin late on clients.</summary>
    protected override float SendInterval => 0;

    /// <summary>This copy runs moves and forces; the others only show the character.</summary>
    private bool IsSimulated => IsServer || IsLocalPlayer;

    private bool IsDead => _healthController.Exists() && _healthController.IsDead();

    public void FixedUpdateLoop()
    {
        _stepsInTick = 0;
        if (IsServer)
        {
            ExpireSpeedModifiers();
            TrimSpeedChanges();
        }

        if (IsSimulated)
        {
            if (!_positionHistory.Contains(Tick))
                _positionHistory[Tick] = GetState(isSelf: false);

            ForgetTick(Tick - TicksRemembered);
            _movedAtTick[(Tick + 20) % MovedTicks] = false;
        }

        UpdateMovingFlag();
        if (_cooldownSendEvent >= 0)
            _cooldownSendEvent--;
    }

    protected override void AwakeCallback()
    {
        // The locks stand twice in the component's state, which all sides of a match expect.
        RegisterSyncObject(_lockData);

        Transform.Rotation = Rotation.Yaw(180);
        _rigidbody = GetComponent<Rigidbody>()!;
        _attackReceiverController = GetComponent<AttackReceiverController>();
        _latencyController = GetComponent<PlayerLatencyController>();
        _healthController = GetComponent<HealthController>();
        _statusSystem = GetComponent<StatusSystem>();
        _playerController = GetComponent<PlayerController>();
        _gamePhysics = Core.GamePhysics;
        LoadStatusValues();
    }

    protected override void StartCallback()
    {
        _rigidbody.Detection = IsSimulated ? CollisionDetection.Continuous : CollisionDetection.Discrete;
        if (!IsSimulated)
            _movementControllerObserver = SceneObject.AddComponent<MovementEntityInterpolationController>();

        _observers = GetComponents<IMovement>();
        if (_playerController.Exists())
            _playerController.AddStartHandler(_ => ResetSpeed(0));
    }

    protected override void StartLocalPlayerCallback()
    {
        _rigidbody.Detection = CollisionDetection.Continuous;
        if (!_movementControllerObserver.Exists())
            return;

        _movementControllerObserver.Destroy();
        _movementControllerObserver = null;
    }
}
