/*
 * Runs the rhino's charge as a state machine that FixedUpdateLoop advances: PreDash waits for the
 * start delay, Dash moves and hits, WallHit settles the outcome one tick later, and None is idle.
 * StartChargedHornAttack locks movement and inventory, and FinishSkill is the common way out that
 * unlocks them, starts the cooldown and releases the victims. The server steers, finds hits and
 * sends RPCs for victims, visuals and the end; clients carry the same victims along the synced
 * direction. The RPC handlers that change state skip the server, which has already done the work
 * itself.
 */
using System.Numerics;
using Engine.Network;
using Engine.Physics;
using Game.Match.Arena;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Hosting;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Specials;
using Game.Match.Status;
using Game.Match.Weapons;
using Game.Platform.Geometry;
using Game.Platform.Objects;

namespace Game.Match.Animals;

/// <summary>Special of the rhino: it charges, steered by its player, and carries along the enemies that it hits.</summary>
/// <remarks>Server and clients each simulate the charge; only the server decides what it hits and when it ends.</remarks>
public sealed partial class ChargedHornController
    : GameNetworkBehaviour, IGameFixedUpdateObserver, ICancellableSkill, IDynamicSkill, IHealth, IBiomeObserver, IMatchRefereeObserver, IUnspawnObserver
{
    [Dependency] private static partial GameCore Core { get; }
    [Dependency] private partial PhysicsWorld Physics { get; }

    private const int MaxTargets = 10;
    private const float WallDistance = 1.5f;
    private const float WallDistanceWithVictims = 3;
    private const float BreakingDistance = 2.5f;
    private const float ShortestDirection = 1e-5f;

    /// <summary>Status that hurts the carried players.</summary>
    [Field] private StatusBehaviour _gored = null!;

    /// <summary>
    /// Reused by each overlap query, so one tick handles at most MaxTargets colliders, including
    /// those of obstacles and of the rhino itself.
    /// </summary>
    private readonly Collider[] _hitColliders = new Collider[MaxTargets];
    private readonly GoredPlayers _victims;
    /// <summary>
    /// Scratch list that Collect fills and ReleaseCollected empties, so that victims are not
    /// removed from _victims while it is being walked.
    /// </summary>
    private readonly List<PlayerController> _released = [];
    private ChargedHornProperties? _properties;
    private MovementController _movement = null!;
    private GameInventoryController _inventory = null!;
    private ChargedHornStates _state;
    private Vector3 _lastMovementInputDirection;
    private int _startTick;
    /// <summary>
    /// Set when a wall ended the dash early, so that Resolve counts the hit without casting the ray
    /// again.
    /// </summary>
    private bool _didHitInAdvance;

    public ChargedHornController() => _victims = new GoredPlayers(this);

    /// <summary>Raised on clients for each phase of the charge and each hit.</summary>
    public event Action<ChargedHornStates>? ChargedHornVisualAction;

    /// <summary>Direction of the charge.</summary>
    [Sync] private partial Vector3 LastDashDirection { get; set; }

    /// <summary>
    /// Read from the special slot on first use and then kept. The slot must be filled by then, and
    /// _inventory is only known after AwakeCallback.
    /// </summary>
    private ChargedHornProperties Properties => _properties ??= new ChargedHornProperties(_inventory.GetSkillInSlot(InventorySlotType.Special)!.SkillData);

    /// <summary>
    /// Counts from the tick of the input, not from the arrival of the RPC. With input at tick 100
    /// and a delay of 10, a client that hears of it at tick 104 waits only 6 more ticks.
    /// </summary>
    private int DashTick => _startTick + Properties.DelayBeforeActiveInTicks;

    public bool InUse() => _state == ChargedHornStates.Dash;

    public bool CanCancel() => InUse();

    public void Cancel() => FinishSkill();

    /// <summary>Sets the direction into which the player steers. The charge turns towards it by a few degrees per input.</summary>
    public void SetLastMovementInputDirection(Vector2 lastDirection) =>
        _lastMovementInputDirection = InUse() && lastDirection.Length() > ShortestDirection ? Vector3.Normalize(lastDirection.ToVector3()) : Vector3.Zero;

    /// <summary>Starts the charge on the server, which then starts it on the clients.</summary>
    public void StartChargedHornAttack(Vector3 inputDirection, int inputTick)
    {
        (_state, _startTick, _didHitInAdvance) = (ChargedHornStates.PreDash, inputTick, false);
        if (IsServer)
            LastDashDirection = inputDirection;

        // Only the server refuses a start because of a stun or lock, while water stops it on both
        // sides. A refused start still runs FinishSkill, and with it the cooldown.
        if (!_movement.Exists() || (IsServer && (_movement.IsLockedStunOnTick(Tick) || _movement.IsLocked)) || IsInWater)
        {
            FinishSkill();
            return;
        }

        if (GameCore.IsClient)
        {
            ChargedHornVisualAction?.Invoke(ChargedHornStates.PreDash);
            SceneObject.StartSpecial(new SpecialProperties(null));
        }

        SceneObject.Face(inputDirection);
        // Both locks carry the charge's own origin and stay until FinishSkill unlocks the same
        // origin.
        _movement.LockMovement(LockOrigin.ChargedHornSpecial, -1, int.MaxValue);
        _inventory.LockInventory(LockOrigin.ChargedHornSpecial, -1, int.MaxValue);
        if (IsServer)
            RpcStartChargedHornAttack(inputDirection, inputTick);
    }

    [ExecutionDependency(typeof(MovementController), typeof(MovementSyncController), typeof(MovementEntityInterpolationController))]
    public void FixedUpdateLoop()
    {
        if (_state == ChargedHornStates.None)
            return;

        // The charge holds a movement lock itself, so only locks of other origins may end it.
        if (IsServer && (!_movement.Exists() || _movement.IsLockedBesidesOrigin(LockOrigin.ChargedHornSpecial)))
        {
            FinishSkill();
            return;
        }

        switch (_state)
        {
            // Charge first runs on the tick after this one. With DashTick 115 and a duration of 60
            // ticks, it runs from tick 116, switches to WallHit at 175, and the outcome is settled
            // at 176.
            case ChargedHornStates.PreDash when Tick >= DashTick:
                _state = ChargedHornStates.Dash;
                if (GameCore.IsClient)
                    ChargedHornVisualAction?.Invoke(ChargedHornStates.Dash);
                break;
            case ChargedHornStates.Dash:
                Charge();
                break;
            // This state also follows a dash that simply ran out of time. Clients only go idle
            // here; their locks remain until the server's finish RPC arrives.
            case ChargedHornStates.WallHit:
                _state = ChargedHornStates.None;
                if (IsServer)
                    Resolve();
                break;
        }
    }

    void IHealth.OnRevive()
    {
        if (!IsServer)
            return;

        _inventory.SetSpecialCooldown(0);
        if (IsConnectionReady)
            _inventory.TargetRpcSetSpecialCooldown(0);
    }

    void IHealth.OnFall() => FinishOnServer();

    void IBiomeObserver.OnBiomeChange(BiomeType oldBiome, BiomeType newBiome)
    {
        // Water ends the charge during the delay as well as during the dash, unless the rhino can
        // walk on water.
        if (newBiome.IsWater() && _state is ChargedHornStates.PreDash or ChargedHornStates.Dash && !CanWalkOnWater)
            FinishSkill();
    }

    /// <summary>Releases the victims, who would go on bleeding without the rhino.</summary>
    void IUnspawnObserver.OnUnspawn() => ReleaseAll();

    void IMatchRefereeObserver.OnMatchEnded(MatchEndedStruct data, bool isServer) => FinishSkill();

    protected override void AwakeCallback()
    {
        _movement = GetComponent<MovementController>()!;
        _inventory = GetComponent<GameInventoryController>()!;
    }

    protected override void StartCallback() => Core.RefereeHolder.AddObserver(this);

    protected override void OnDestroy()
    {
        ReleaseAll();
        // The referee may already be gone when the object is destroyed, hence the null check.
        Core.RefereeHolder?.RemoveObserver(this);
        base.OnDestroy();
    }

    [ClientCall] private partial void RpcStartChargedHornAttack(Vector3 inputDirection, int inputTick);

    [ClientCall] private partial void RpcShow(ChargedHornStates state);

    [ClientCall] private partial void RpcAddTarget(uint player);

    [ClientCall] private partial void RpcDropTarget(uint player);

    [ClientCall] private partial void RpcFinishChargedHorn();

    private bool CanWalkOnWater => GetComponent<IWalkOnWater>() is { };

    private bool IsInWater => _movement.Exists() && (_movement.IsSwimming || _movement.IsUnderWater) && !CanWalkOnWater;

    private void OnRpcStartChargedHornAttack(Vector3 inputDirection, int inputTick)
    {
        if (!IsServer)
            StartChargedHornAttack(inputDirection, inputTick);
    }

    private void OnRpcShow(ChargedHornStates state) => ChargedHornVisualAction?.Invoke(state);

    private void OnRpcAddTarget(uint player)
    {
        var gored = GameNetworkHelper.GetObjectFromNetIdValue<PlayerController>(player);
        if (!IsServer && gored.Exists())
            _victims.Add(gored);
    }

    private void OnRpcDropTarget(uint player)
    {
        var gored = GameNetworkHelper.GetObjectFromNetIdValue<PlayerController>(player);
        if (!IsServer && gored.Exists())
            _victims.Release(gored, null);
    }

    private void OnRpcFinishChargedHorn()
    {
        if (!IsServer)
            FinishSkill();
    }

    private void Charge()
    {
        // When DashOn returns false, FinishSkill has already cleaned up, and going on could set
        // the state to WallHit again and resolve a charge that is over.
        if (IsServer && !DashOn())
            return;

        _victims.Carry(LastDashDirection);
        SceneObject.Face(LastDashDirection);

        if (Tick >= DashTick + Properties.DashDurationInTicks)
            _state = ChargedHornStates.WallHit;
        else if (IsServer && IsWallAhead())
            (_state, _didHitInAdvance) = (ChargedHornStates.WallHit, true);
    }

    /// <returns>False if the charge has ended.</returns>
    private bool DashOn()
    {
        Steer();
        _movement.AddSyncForce(LastDashDirection * Properties.ActiveMoveSpeed, Tick, MovementForceType.AnimationMove);
        _victims.Collect(_released, onlyLost: true);
        ReleaseCollected();

        // The sphere lies HitOffset ahead of the rhino. Obstacles are included so that breakable
        // things with health reach Meet; plain walls have none and are left to IsWallAhead.
        var count = Physics.OverlapSphere(
            Transform.Position + LastDashDirection * Properties.HitOffset, Properties.HitRadius, _hitColliders, GameplayHelper.PlayerDamageMask | GameplayHelper.ObstacleHitMask);
        foreach (var collider in _hitColliders.AsSpan(0, count))
        {
            // Meeting one object can end the charge, and the remaining colliders must then not be
            // hit.
            if (_state != ChargedHornStates.Dash)
                break;

            Meet(collider.SceneObject);
        }

        // Drops the references, so that the buffer does not keep objects alive between ticks.
        Array.Clear(_hitColliders);
        return _state == ChargedHornStates.Dash;
    }

    private void Steer()
    {
        var wanted = _lastMovementInputDirection;
        // Each input is used up by one tick, so the rhino turns on only while new input keeps
        // coming.
        _lastMovementInputDirection = Vector3.Zero;
        if (wanted == Vector3.Zero)
            return;

        var angle = Rotation.YawOf(wanted) - Rotation.YawOf(LastDashDirection);
        // Brings the difference into the range from -180 to 180 degrees, so the rhino turns the
        // short way. From yaw 10 to yaw 350 the raw difference is 340, which becomes -20.
        angle -= MathF.Round(angle / 360) * 360;
        // Ignores input that is almost straight ahead, and also input that is almost straight
        // back.
        if (MathF.Abs(angle) <= Properties.MaxAngle || MathF.Abs(angle) >= 180 - Properties.MaxAngle)
            return;

        var turn = Rotation.Yaw(MathF.CopySign(Properties.RotationSpeed, angle));
        LastDashDirection = Vector3.Normalize(Vector3.Transform(LastDashDirection, turn));
    }

    private void Meet(SceneObject met)
    {
        if (met == SceneObject || met.GetComponent<HealthController>() is not { } health || health.IsDead())
            return;

        if (met.GetComponent<PlayerController>() is not { } player)
        {
            Break(met, health);
            return;
        }

        // A player who is already carried is skipped, so the first damage is not dealt again on
        // each tick. Teammates and players behind an obstacle are not hit either.
        if (_victims.Contains(player) || Core.RefereeHolder.IsSameTeam(player.NetId, NetId, strongOnly: false)
            || GameplayHelper.IsBetween(GameplayHelper.ObstacleHitMask, SceneObject, met))
            return;

        // When two rhinos charge at each other, the one that is simulated first must not win, so it does nothing until both horns reach.
        var rival = met.GetComponent<ChargedHornController>() is { _state: not ChargedHornStates.None } charging ? charging : null;
        if (rival.Exists() && !IsHitBy(rival) && IsAwaiting(rival))
            return;

        RpcShow(ChargedHornStates.PlayerHit);
        Hurt(health, Properties.FirstDamage);
        if (rival.Exists() && IsHitBy(rival))
        {
            Recoil(rival, health);
            return;
        }

        // The rival's horn does not reach this rhino, so the rival loses: its charge ends, and its
        // own victims are released, before it is carried off.
        if (rival.Exists())
            rival.FinishSkill();

        // Damage that the victim reflects may have ended the charge.
        if (_state == ChargedHornStates.Dash && !health.IsDead())
            Gore(player);
    }

    private bool IsHitBy(ChargedHornController rival) => WayFromHorn(rival).Length() <= Properties.HitRadius;

    /// <summary>Returns whether the other rhino's charge leads to this rhino.</summary>
    private bool IsAwaiting(ChargedHornController rival)
    {
        var (way, direction) = (WayFromHorn(rival), rival.LastDashDirection);
        // Splits the way from the rival's horn into a part along its charge and a part sideways.
        // For a way of (3, 0, 4) and a direction of (0, 0, 1), ahead is 4 and the sideways
        // distance 3, so HitRadius must be at least 3. A negative value means that this rhino is
        // behind the horn.
        var ahead = Vector3.Dot(way, direction);
        return ahead > 0 && Vector3.Distance(way, ahead * direction) <= Properties.HitRadius;
    }

    /// <summary>
    /// Vector from the centre of the rival's hit sphere to this rhino, measured with this rhino's
    /// own HitOffset.
    /// </summary>
    private Vector3 WayFromHorn(ChargedHornController rival) =>
        Transform.Position - rival.Transform.Position - rival.LastDashDirection * Properties.HitOffset;

    private void Break(SceneObject thing, HealthController health)
    {
        // The hit sphere can touch things before the rhino is close, so the distance between the
        // two positions decides when they break.
        if (Vector3.Distance(thing.Transform.Position, Transform.Position) > BreakingDistance || IsOwn(thing))
            return;

        Hurt(health, int.MaxValue);
        // Must come before FinishSkill, which releases the victims and would leave nobody to take
        // the wall damage.
        HitWall();
        FinishSkill();
    }

    private bool IsOwn(SceneObject thing) =>
        thing.GetComponent<NetworkIdentity>() is { } identity && Core.RefereeHolder.IsSameTeam(identity.NetId, NetId, strongOnly: false);

    private void Gore(PlayerController player)
    {
        RpcAddTarget(player.NetId);
        _victims.Add(player);
        _victims.Wound(player, _gored, Properties.DamageOvertime);
    }

    /// <summary>Ends the charges of two rhinos that hit each other, and hurts and pushes back both.</summary>
    private void Recoil(ChargedHornController rival, HealthController rivalHealth)
    {
        var (own, others) = (LastDashDirection, rival.LastDashDirection);
        FinishSkill();
        var health = GetComponent<HealthController>()!;
        // Meet has already dealt the same damage to the rival, so only this rhino is hurt here.
        Hurt(health, Properties.FirstDamage);
        if (!health.IsDead())
            _movement.AddSyncForce(others * Properties.Knockback, Tick, MovementForceType.KnockBack);
        if (rivalHealth.IsDead())
            return;

        rival.FinishSkill();
        // Each rhino is pushed along the other's charge, so two that meet head-on fly apart.
        rival._movement.AddSyncForce(own * Properties.Knockback, Tick, MovementForceType.KnockBack);
    }

    /// <summary>
    /// Looks further ahead while victims are carried. The wall counts only if it is hit squarely
    /// enough: with a threshold of 60 degrees the limit is 0.5, so a hit 45 degrees off the normal
    /// (0.71) counts and one 70 degrees off (0.34) does not.
    /// </summary>
    private bool IsWallAhead() =>
        Physics.Raycast(Transform.Position, LastDashDirection, out var wall, _victims.Count > 0 ? WallDistanceWithVictims : WallDistance, GameplayHelper.ObstacleHitMask)
        && Vector3.Dot(-LastDashDirection, wall.Normal) > MathF.Cos(Properties.WallHitAngleThreshold * (MathF.PI / 180));

    private void Resolve()
    {
        // A charge that ran out of time is still checked for a wall once. If there is none, the
        // living victims are thrown forward instead of taking wall damage.
        if (_didHitInAdvance || IsWallAhead())
            HitWall();
        else
            _victims.ForEachAlive(player => player.GetComponent<MovementController>()!.AddSyncForce(LastDashDirection * Properties.Knockback, Tick, MovementForceType.KnockBack));

        _didHitInAdvance = false;
        FinishSkill();
    }

    /// <summary>
    /// Warps each living victim to the rhino and deals the wall damage on top of the first damage
    /// from Meet. Callers must finish the skill afterwards.
    /// </summary>
    private void HitWall()
    {
        _victims.ForEachAlive(player =>
        {
            player.GetComponent<MovementController>()!.SyncWarp(Transform.Position);
            Hurt(player.GetComponent<HealthController>()!, Properties.HitWallDamage);
        });
        RpcShow(ChargedHornStates.WallHit);
    }

    private void Hurt(HealthController health, int damage) =>
        health.TakeDamage(damage, SceneObject, ChangeHealthOrigin.DamageSpecial, bypassInvincibility: false, isCritical: false);

    private void FinishOnServer()
    {
        if (IsServer)
            FinishSkill();
    }

    private void FinishSkill()
    {
        // Set first, because DashOn and Meet read the state to notice that the charge ended in the
        // middle of their work.
        _state = ChargedHornStates.None;
        if (IsServer)
        {
            RpcFinishChargedHorn();
            ReleaseAll();
        }

        if (GameCore.IsClient)
        {
            ChargedHornVisualAction?.Invoke(ChargedHornStates.None);
            SceneObject.StopSpecial(new SpecialProperties(null));
        }

        SetCooldown();
        _inventory.UnlockInventory(LockOrigin.ChargedHornSpecial, 0);
        if (_movement.Exists())
            _movement.UnlockMovement(LockOrigin.ChargedHornSpecial, 0);

        foreach (var aimed in SceneObject.Each<IAimWeapon>())
            aimed.StopAimRotationImmediately();
    }

    private void SetCooldown()
    {
        // A dead rhino gets no cooldown.
        if (GetComponent<HealthController>() is not { } health || health.IsDead())
            return;

        var latency = GetComponent<PlayerLatencyController>() is { } reported ? reported.TicksLatency : 0;
        // The ready tick adds the player's latency to the cooldown, which depends on how long the
        // charge lasted. At tick 200, with a latency of 3 and a cooldown of 300 ticks, the special
        // is ready at tick 503.
        _inventory.SetSpecialReady(Tick + latency + Properties.GetTicksCooldownBasedOnTimePassed(Tick - _startTick));
    }

    private void ReleaseAll()
    {
        _victims.Collect(_released, onlyLost: false);
        ReleaseCollected();
    }

    private void ReleaseCollected()
    {
        foreach (var player in _released)
        {
            // Only the server passes the status along; clients just let go of the player. A victim
            // that no longer exists is still released but has no id left to send.
            _victims.Release(player, IsServer ? _gored : null);
            if (IsServer && player.Exists())
                RpcDropTarget(player.NetId);
        }

        _released.Clear();
    }
}
