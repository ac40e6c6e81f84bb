using System.Numerics;
using Engine.Network;
using Engine.Physics;
using Game.Match.Animals;
using Game.Match.Arena;
using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Status;
using Game.Match.Weapons;
using Game.Platform.Geometry;

namespace Game.Match.Movement;

/// <summary>Moves a character. All movement of characters goes through this component.</summary>
/// <remarks>
/// A character has three kinds of copies. The server's copy is authoritative. The copy of the owner's client runs the same moves and
/// forces at once (client-side prediction), and is corrected if it stays wrong (reconciliation). All other copies only show the
/// server's past states (interpolation).
/// </remarks>
[Reusable]
public sealed partial class MovementController
    : GameNetworkBehaviour, IGameFixedUpdateObserver, IGamePhysicsObserver, ILake, IHit, IHealth, IAimWeapon
{
    [Dependency] private partial AssetDatabase Assets { get; }
    [Dependency] private partial GameCore Core { get; }
    [Dependency] private partial NetworkClient NetworkClient { get; }

    /// <summary>Duration of a lock that lasts until it is removed.</summary>
    private const int Forever = -1;

    /// <summary>The smallest length at which a vector has a usable direction.</summary>
    private const float ShortestDirection = 1e-5f;

    /// <summary>Ticks after which a client ignores a force: the server's positions have carried the character away by then.</summary>
    private const int MostTicksHeldUp = 10;

    /// <summary>Ticks by which an input may be later than the player's latency.</summary>
    private const int MostTicksOfJitter = 4;

    /// <summary>Speed on the ground, in world units per second.</summary>
    [Field(Alias = "speed")] public float RawSpeed { get; private set; } = 4.2f;

    /// <summary>Speed in water, in world units per second.</summary>
    [Field(Alias = "lakeSpeed")] public float WaterSpeed { get; private set; } = 2;

    /// <summary>Whether the character is always immune to knock-backs.</summary>
    [Field] private bool _ignoreKnockBack;

    // Clients receive the following properties in this order.
    [Sync] private partial int KnockBackLocks { get; set; }
    [Sync] private partial int LockKnockBackUntilTick { get; set; }

    /// <summary>Whether the character is shown as moving even while it stands.</summary>
    [Sync] public partial bool CannotStandStill { get; private set; }

    [Sync] private readonly SyncList<SpeedChange> _speedChanges = new();
    [Sync] private readonly LockDataSync _lockData = new();

    private readonly MovementSpeed _speed;
    private readonly MovementInWater _water;
    private readonly MovingNotice _moving;
    private readonly PredictionCheck _prediction = new();
    private readonly StepAllowance _steps = new();
    private MovementTimeline _timeline = null!;
    private MovementForces _forces = null!;
    private Rigidbody _rigidbody = null!;
    private PlayerController? _playerController;
    private PlayerLatencyController? _latencyController;
    private HealthController? _healthController;
    private AttackReceiverController? _attackReceiverController;
    private MovementEntityInterpolationController? _movementControllerObserver;

    /// <summary>The newest state from the server. Simulated copies use only its flag, which tells whether the character moves.</summary>
    private PlayerState _serverState;

    private int _glidesUntilTick;
    private bool _isStunShown;
    private bool _isLureShown;
    private bool _isAiming;
    private Vector2 _aimingDirection;

    public MovementController()
    {
        _speed = new MovementSpeed(this, _speedChanges);
        _water = new MovementInWater(this);
        _moving = new MovingNotice(this);
    }

    /// <summary>
    /// Raised when the local player was corrected, with the tick, the distance,
    /// the character, the round trip time in milliseconds and the match.
    /// </summary>
    public event Action<int, float, string, int, string>? OnMovementDesync;

    public event Action<LockSkill, LockOrigin>? OnMovementLock;

    public event Action<LockOrigin>? OnMovementUnlock;

    public bool IsMoving
    {
        get => _serverState.IsMoving;
        set => _serverState = _serverState with { IsMoving = value };
    }

    public Vector2 LastDirectionInput { get; private set; }

    /// <summary>The number of times that the server's position has replaced the predicted one.</summary>
    public int CorrectionCount => _prediction.ErrorCount;

    public bool IsSwimming => _water.IsSwimming;

    public bool IsUnderWater => _water.IsUnderWater;

    /// <summary>The present speed in world units per second. Setting it schedules a change.</summary>
    public float Speed
    {
        get => GetSpeedOnTick(Tick);
        set => _speed.Change(value, 0);
    }

    /// <summary>Additional speed from effects, in world units per second. Callers that change it must call <see cref="ResetSpeed"/>.</summary>
    public float AdditionalSpeed
    {
        get => _speed.Additional;
        set => _speed.Additional = value;
    }

    /// <inheritdoc cref="MovementSpeed.AdditionalPercentage"/>
    public float AdditionalSpeedPercentage => _speed.AdditionalPercentage;

    public bool IsLocked => _lockData.IsLocked;

    /// <summary>Whether nobody can push or carry the character away.</summary>
    public bool StandsFast => _ignoreKnockBack;

    public bool IsKnockBackLocked => StandsFast || KnockBackLocks > 0 || Tick < LockKnockBackUntilTick;

    /// <summary>On the server, whether the character is being pulled along.</summary>
    public bool IsGliding => Tick < _glidesUntilTick;

    /// <summary>The direction in which the character aims or, while it does not aim, looks.</summary>
    public Vector3 AimDirection => _isAiming ? _aimingDirection.ToVector3() : Transform.Forward;

    /// <summary>Whether this copy runs moves and forces. Other copies only show the character.</summary>
    internal bool IsSimulated => IsServer || IsLocalPlayer;

    /// <summary>The components that observe the character's movement.</summary>
    internal IMovement[] Observers { get; private set; } = [];

    /// <summary>Changes are sent in every tick, because locks and speeds would begin late on clients otherwise.</summary>
    protected override float SendInterval => 0;

    /// <summary>The position updates of every tick refer to the character.</summary>
    protected override bool IsNamedOften => true;

    /// <summary>Ticks that an input may take to the server. The latency is 0 until the player's client has reported it.</summary>
    private int TicksUnderway => _latencyController is { TicksLatency: > 0 and var latency } ? latency + MostTicksOfJitter : MoveGameInputSystem.MostTicksOff;

    private bool IsDead => _healthController.Exists() && _healthController.IsDead();

    public void FixedUpdateLoop()
    {
        if (IsServer)
        {
            _speed.BeginTick();
            ShowLocks();
            _steps.BeginTick(IsLocked, _timeline.HoldsMove(Tick));
        }

        if (IsSimulated)
        {
            _timeline.BeginTick();
            _moving.Decide(_latencyController);
        }
        else
        {
            _moving.Follow();
        }

        _prediction.BeginTick();
    }

    public bool PendingPhysicsStep() => _timeline.IsStepPending;

    public void OnBeforePhysics()
    {
        if (_prediction.TakeError())
            _timeline.RestartFrom(_serverState);

        _timeline.BeforeStep();
    }

    public void OnAfterPhysics() => _timeline.AfterStep();

    /// <summary>Takes one tick's step in the move's direction. Dead and locked characters do not move.</summary>
    public void Move(MoveGameInput move)
    {
        if (IsDead || IsLocked)
            return;

        _steps.Take(isEarly: move.InputTick > Tick);
        _timeline.NoteMoved(move.InputTick);
        _moving.NoteMove();
        var length = move.MoveDir.Length();
        LastDirectionInput = length > ShortestDirection ? move.MoveDir / length : Vector2.Zero;
        var step = LastDirectionInput / GameConstants.TicksPerSecond;
        Transform.Rotation = Rotation.Yaw(MathF.Atan2(step.X, step.Y) * (180 / MathF.PI));
        _timeline.AddMove(step, Math.Max(move.InputTick, _timeline.EarliestTick), move.InputTick);
    }

    /// <summary>On the server, whether a step has to wait because the player has used up the allowance of steps.</summary>
    public bool MustWait(MoveGameInput move) => !IsLocked && !_steps.Allows(isEarly: move.InputTick > Tick);

    /// <inheritdoc cref="MovementTimeline.HasMoved"/>
    public bool HasMoved(int tick) => _timeline.HasMoved(tick);

    /// <summary>Averages the movement of a tick with a displacement, for sliding on ice.</summary>
    public void AddMovementModifier(Vector2 dir, int tick, int inputTick) => _timeline.AddModifier(dir, tick, inputTick);

    /// <summary>Applies a force to the character from a tick on.</summary>
    public void AddForce(Vector3 force, int inputTick, MovementForceType forceType)
    {
        if (forceType == MovementForceType.KnockBack)
        {
            if (IsKnockBackLocked)
                return;

            force = SceneObject.AmplifyKnockback(force);
        }

        _forces.Add(force, inputTick, forceType);
        if (_movementControllerObserver.Exists())
            _movementControllerObserver.OnForceAdded(forceType);
    }

    /// <summary>On the server, applies a force from the next tick on, on the server and on clients.</summary>
    public void AddSyncForce(Vector3 force, int tick, MovementForceType forceType)
    {
        if (!ServerOnly())
            return;

        // Clients do not receive a refused knock-back: one that met the character later does not know of its immunity.
        if (forceType == MovementForceType.KnockBack && IsKnockBackLocked)
            return;

        AddForce(force, tick + 1, forceType);
        if (!IsClient)
            RpcAddForce(force, tick + 1, forceType);
    }

    /// <summary>
    /// On the server, pulls the character over a distance within some ticks, on the server and on clients. Its own steps are added.
    /// </summary>
    public void SyncGlide(Vector3 way, int ticks)
    {
        if (!ServerOnly())
            return;

        _glidesUntilTick = Tick + 1 + ticks;
        _forces.Glide(way.ToVector2(), Tick + 1, ticks);
        if (!IsClient)
            RpcGlide(way.ToVector2(), Tick + 1, ticks);
    }

    /// <summary>Applies a whole force in a single tick.</summary>
    public void AddUniqueForce(Vector2 force, int currentTick, int inputTick, bool ignoreLock)
    {
        _forces.AddUniqueForce(force, currentTick, inputTick, ignoreLock);
        if (_movementControllerObserver.Exists())
            _movementControllerObserver.OnForceAdded(MovementForceType.None);
    }

    public void OnReceiveHit(HitData hit)
    {
        if (!IsServer || (_attackReceiverController.Exists() && _attackReceiverController.AlreadyReceivedAttack(hit.HitId)))
            return;

        AddSyncForce(hit.Direction * hit.KnockBackForce, Tick, MovementForceType.KnockBack);
    }

    /// <summary>On the server, makes the character immune to knock-backs until each lock has been removed.</summary>
    public void AddKnockBackLock() => KnockBackLocks++;

    public void RemoveKnockBackLock() => KnockBackLocks = Math.Max(0, KnockBackLocks - 1);

    public void LockKnockBackByTicks(int ticks) => LockKnockBackUntilTick = Math.Max(LockKnockBackUntilTick, Tick + ticks);

    /// <summary>On the server, prevents the character from walking. The lock begins when all clients have received it.</summary>
    /// <param name="origin">The cause of the lock.</param>
    /// <param name="ticksToLock">Duration in ticks; -1 until it is unlocked.</param>
    /// <param name="tickAction">The tick of the action that causes the lock.</param>
    public void LockMovement(LockOrigin origin, int ticksToLock, int tickAction)
    {
        if (!IsServer)
            return;

        var start = Tick + GameConstants.InputDelay;
        var end = ticksToLock == Forever
            ? int.MaxValue
            : Math.Max(start + Math.Max(ticksToLock, 1), _lockData.GetEndTick(origin));
        _lockData.AddLock(origin, start, end, tickAction);
        ShowLocks();
        OnMovementLock?.Invoke(LockSkill.Movement, origin);
    }

    public void UnlockMovement(LockOrigin origin, int tickAction)
    {
        if (!IsServer)
            return;

        _lockData.RemoveLock(origin, tickAction);
        OnMovementUnlock?.Invoke(origin);
    }

    public void RemoveAllMovementLocks()
    {
        if (ServerOnly())
            _lockData.RemoveAllLocks();
    }

    public bool IsLockedOriginOnTick(LockOrigin origin, int tick) => _lockData.IsLockedOriginOnTick(origin, tick);

    public bool IsLockedBesidesOrigin(LockOrigin origin) => _lockData.IsLockedBesidesOrigin(origin);

    public bool IsLockedStunOnTick(int tick) => _lockData.IsLockedStunOnTick(tick);

    public float GetSpeedOnTick(int tick) => _speed.OnTick(tick);

    /// <summary>The character's present speed on the ground, even while it swims.</summary>
    public float SpeedOnGround => _speed.OnGround();

    /// <summary>The character's present speed in water, even while it walks.</summary>
    public float SpeedInWater => _speed.InWater();

    /// <inheritdoc cref="MovementSpeed.Reset"/>
    public void ResetSpeed(short delay) => _speed.Reset(delay);

    /// <summary>The speed on the ground that an upgrade level gives, for display.</summary>
    public float GetGroundSpeedForLevel(int level, IReadOnlyList<float>? progression, bool ignoreAdditionalSpeed) =>
        _speed.OnGroundAtLevel(level, progression, ignoreAdditionalSpeed);

    /// <inheritdoc cref="GetGroundSpeedForLevel"/>
    public float GetWaterSpeedForLevel(int level, IReadOnlyList<float>? progression, bool ignoreAdditionalSpeed) =>
        _speed.InWaterAtLevel(level, progression, ignoreAdditionalSpeed);

    /// <summary>On the server, changes the character's speed for some ticks.</summary>
    public void AddTemporarySpeedModifier(float flatModifier, int durationInTicks, SpeedModifierOrigin origin)
    {
        if (ServerOnly())
            _speed.AddModifier(flatModifier, durationInTicks, origin);
    }

    public void RemoveTemporarySpeedModifiers(SpeedModifierOrigin origin)
    {
        if (ServerOnly())
            _speed.RemoveModifiers(origin);
    }

    public void StartSwimming() => _water.StartSwimming();

    public void StopSwimming() => _water.StopSwimming();

    /// <inheritdoc cref="MovementInWater.IgnoreSwimming"/>
    public void IgnoreLakeSpeedChange(bool ignore) => _water.IgnoreSwimming(ignore);

    public void StartUnderWater()
    {
        if (!IsDead)
            _water.Dive();
    }

    public void StopUnderWater(bool isGoingToGround)
    {
        if (IsDead)
            _water.Fall();
        else
            _water.Surface();
    }

    /// <summary>Called when the character is knocked down.</summary>
    public void OnGround(SceneObject? attacker)
    {
        if (IsServer)
            _lockData.RemoveAllLocks();

        _water.Fall();
    }

    public void SetCannotStandStill(bool cannotStandStill)
    {
        if (IsServer)
            CannotStandStill = cannotStandStill;
    }

    public void UpdateAimRotation(SkillProfile skillProfile, Vector2 dir, bool isCancelling)
    {
        _isAiming = !isCancelling;
        _aimingDirection = dir;
    }

    public void ForceAimRotation(Vector2 dir)
    {
        _isAiming = true;
        _aimingDirection = dir;
    }

    public void StopAimRotation() => _isAiming = false;

    public void StopAimRotationImmediately() => _isAiming = false;

    public void HideDynamicAim(SkillProfile skillProfile) => _isAiming = false;

    public void HideGenericAim(SkillProfile skillProfile) => _isAiming = false;

    public void DraggedAimToCenter(SkillProfile skillProfile) => _isAiming = false;

    /// <summary>On the server, moves the character to another place at once, on the server and on clients. One that stands fast stays.</summary>
    public void SyncWarp(Vector3 toPosition)
    {
        if (!ServerOnly() || StandsFast)
            return;

        Warp(toPosition);
        if (!IsClient)
            RpcWarp(toPosition);
    }

    /// <summary>On the server, moves a character that has landed where it cannot stand to the nearest ground.</summary>
    public void ReturnToGround()
    {
        if (ServerOnly() && PhysicsHelper.GetLanding(Transform.Position) is var ground && ground != Transform.Position)
            SyncWarp(ground);
    }

    /// <summary>On the server, sets the transform on the server and on clients. The rigid body follows with the next physics step.</summary>
    public void SetPosition(Vector3 position)
    {
        if (!ServerOnly())
            return;

        Transform.Position = position;
        RpcSetPosition(position);
    }

    /// <summary>Moves this copy of the character to the position of a state.</summary>
    public void SyncState(PlayerState overrideState) => Place(overrideState.Position);

    /// <summary>
    /// The state at the beginning of the present tick. It carries the previous tick or, for the owner, the newest input that it includes.
    /// </summary>
    public PlayerState GetState(bool isSelf)
    {
        var tick = Math.Max(Tick - 1, 0);
        return new PlayerState(_rigidbody.Position, isSelf ? _timeline.NewestInputBy(tick, TicksUnderway) : tick, IsMoving);
    }

    public void OnServerStateChange(PlayerState newState)
    {
        if (newState.Tick <= _serverState.Tick)
            return;

        _serverState = newState;
        if (IsServer)
            return;

        if (IsLocalPlayer)
            CompareWithPrediction(newState);
        else if (_movementControllerObserver.Exists())
            _movementControllerObserver.OnServerStateChange(newState);
    }

    [ClientCall(Channel = 2)] public partial void RpcAddForce(Vector3 force, int tick, MovementForceType forceType);

    [ClientCall] private partial void RpcGlide(Vector2 way, int tick, int ticks);

    [ClientCall(IsForViewers = true)] public partial void RpcWarp(Vector3 toPosition);

    [ClientCall(IsForViewers = true)] public partial void RpcSetPosition(Vector3 position);

    /// <summary>Sends the owner the parts of its speed in water, for debugging.</summary>
    [TargetCall]
    public partial void TargetDebugSpeed(float speedMultiplier, float finalSpeed, float additionalSpeedPercentage, float baseSpeed, short level);

    protected override void AwakeCallback()
    {
        // The lock table is registered twice: the wire format of the component contains it twice.
        RegisterSyncObject(_lockData);

        Transform.Rotation = Rotation.Yaw(180);
        _rigidbody = GetComponent<Rigidbody>()!;
        _attackReceiverController = GetComponent<AttackReceiverController>();
        _latencyController = GetComponent<PlayerLatencyController>();
        _healthController = GetComponent<HealthController>();
        _playerController = GetComponent<PlayerController>();
        _timeline = new MovementTimeline(this, _rigidbody, _lockData, Core.GamePhysics);
        _forces = new MovementForces(this, _timeline, Core.GamePhysics);
        _speed.Setup(_playerController, GetComponent<StatusSystem>(), Assets.Main);
    }

    protected override void StartCallback()
    {
        _rigidbody.Detection = IsSimulated ? CollisionDetection.Continuous : CollisionDetection.Discrete;
        if (!IsSimulated)
            _movementControllerObserver = SceneObject.AddComponent<MovementEntityInterpolationController>();

        Observers = GetComponents<IMovement>();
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

    protected override void OnDestroy()
    {
        _timeline?.Dispose();
        base.OnDestroy();
    }

    private static void OnTargetDebugSpeed(float speedMultiplier, float finalSpeed, float additionalSpeedPercentage, float baseSpeed, short level)
    {
    }

    private void OnRpcAddForce(Vector3 force, int tick, MovementForceType forceType)
    {
        if (Tick - tick <= MostTicksHeldUp)
            AddForce(force, tick, forceType);
    }

    private void OnRpcGlide(Vector2 way, int tick, int ticks)
    {
        _forces.Glide(way, tick, ticks);
        if (_movementControllerObserver.Exists())
            _movementControllerObserver.OnForceAdded(MovementForceType.KnockBack);
    }

    private void OnRpcWarp(Vector3 toPosition) => Warp(toPosition);

    private void OnRpcSetPosition(Vector3 position) => Transform.Position = position;

    /// <summary>On the server, starts and ends the signs of locks. The status system counts them, also for clients that come later.</summary>
    private void ShowLocks()
    {
        Show(LockOrigin.Stun, EffectType.Stun, ref _isStunShown);
        Show(LockOrigin.PheromoneEssence, EffectType.PheromoneTarget, ref _isLureShown);

        void Show(LockOrigin origin, EffectType sign, ref bool isShown)
        {
            var isHeld = _lockData.GetEndTick(origin) > Tick;
            if (isHeld == isShown || !_playerController.Exists())
                return;

            isShown = isHeld;
            _playerController.NotifyEffect(sign, 0, shouldStop: !isHeld, lasts: true);
        }
    }

    private void Warp(Vector3 position)
    {
        Place(position);
        // Forgotten, because a late move would take the character back to its old place.
        _timeline.ForgetPositions();
    }

    private void Place(Vector3 position)
    {
        Transform.Position = position;
        _rigidbody.Position = position;
    }

    private void CompareWithPrediction(PlayerState state)
    {
        // An ability tweens the body on server and client, each with its own frames, so the positions differ meanwhile.
        if (Tween.Any(_rigidbody))
            return;

        if (!_timeline.TryGetPosition(state.Tick + 1, out var predicted))
        {
            if (state.Tick != Tick)
                return;

            // On a fast connection, the server's state arrives before the client's next tick, which will begin at the body's present position.
            predicted = new PlayerState(_rigidbody.Position, Tick, IsMoving);
        }

        if (!_prediction.Compare(state, predicted, out var distance))
            return;

        var character = _playerController.Exists() ? _playerController.Profile?.CharacterKey ?? "" : "";
        OnMovementDesync?.Invoke(Tick, distance, character, NetworkClient.RoundTripTime, Core.Client?.MatchId ?? "");
    }
}
