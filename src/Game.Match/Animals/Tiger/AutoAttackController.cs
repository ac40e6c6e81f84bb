/*
 * Runs a timed attack loop on the server and mirrors it on clients. On each fixed tick
 * FixedUpdateLoop checks the match and the wait, FindTarget picks a victim, and Prepare starts the
 * Attack routine, which strikes after a delay and then begins the next wait. Two fields keep
 * attacks from overlapping: _attackInMotion covers the swing and _nextTickToUseSkill the rest
 * after it. Clients get one call that turns and locks the aim and a later one that releases it, so
 * the second must follow the first.
 */
using System.Numerics;
using Engine.Network;
using Engine.Physics;
using Game.Match.Arena;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Items;
using Game.Match.Movement;
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Match.Visibility;
using Game.Match.Weapons;
using Game.Platform.Objects;

namespace Game.Match.Animals;

/// <summary>Passive of the tiger: it automatically hits the nearest enemy within reach, again and again.</summary>
public sealed partial class AutoAttackController : GameNetworkBehaviour, IGameFixedUpdateObserver, IMatchRefereeObserver
{
    [Dependency] private partial GameCore Core { get; }

    private const string PassiveName = "ClawAttack";

    [Field] private int _damage = 100;
    [Field] private float _radius = 2;
    [Field] private float _knockBack = 5;

    /// <summary>Seconds from one attack to the next.</summary>
    [Field] private float _cooldown = 3;

    /// <summary>Seconds from the start of the attack to the hit.</summary>
    [Field] private float _attackDelay = 0.2f;

    /// <summary>Seconds from the start to the end of the attack. Must not be less than the time to the hit.</summary>
    [Field] private float _attackAnimationDelay = 0.4f;

    private HitController _hitController = null!;
    private HealthController _health = null!;
    private PlayerLatencyController? _latency;
    private GameInventoryController? _inventory;
    private MovementController? _movement;
    private VisibilityController? _visibility;
    private ItemToolsKitController? _toolsKit;
    private int _nextTickToUseSkill;
    private bool _attackInMotion;

    /// <summary>
    /// Tick used for the collision checks, set back by LerpTicks. At tick 100 with LerpTicks 4 it
    /// is 96; without a latency component it is 100.
    /// </summary>
    private int CheckTick => Tick - LerpTicks;

    private int LerpTicks => _latency.Exists() ? _latency.LerpTicks : 0;

    /// <summary>Layers whose objects protect the enemies behind them.</summary>
    private static int Walls => GameplayHelper.ObstacleMask;

    public void OnMatchStartRunning(bool isServer)
    {
        if (isServer)
            EnableAttack();
    }

    public void FixedUpdateLoop()
    {
        // Attacks go on in the Finish and Shutdown states. Without a referee the pattern fails, so
        // nothing is attacked.
        if (!IsServer || _attackInMotion || Tick < _nextTickToUseSkill || GameCore.MatchReferee is not { State: MatchState.Running or MatchState.Finish or MatchState.Shutdown })
            return;

        // Finding nobody sets no wait, so the search repeats on the next tick and an enemy who
        // steps into reach is attacked at once.
        if (CanAttack() && FindTarget() is { } target)
            Prepare(target);
    }

    protected override void StartCallback()
    {
        _hitController = GetComponent<HitController>()!;
        _health = GetComponent<HealthController>()!;
        _latency = GetComponent<PlayerLatencyController>();
        _inventory = GetComponent<GameInventoryController>();
        _movement = GetComponent<MovementController>();
        _visibility = GetComponent<VisibilityController>();
        _toolsKit = GetComponent<ItemToolsKitController>();
        if (!IsServer)
            return;

        Core.RefereeHolder.AddObserver(this);
        // If the match is already running when this component starts, the first wait is set here
        // instead of in OnMatchStartRunning.
        if (GameCore.MatchReferee is { State: MatchState.Running })
            EnableAttack();
    }

    protected override void OnDestroy()
    {
        if (GameCore.Enabled)
            Core.RefereeHolder.RemoveObserver(this);

        base.OnDestroy();
    }

    [ClientCall] private partial void RpcPrepareAttack(Vector2 direction);

    [ClientCall] private partial void RpcAfterAttack(bool didHit);

    /// <summary>Starts the first wait, so that nobody is attacked in the first seconds of a match.</summary>
    private void EnableAttack() => Rest(2 * _cooldown);

    /// <summary>
    /// Blocks attacks and shows the same time on the cooldown bar. With the default values the
    /// first wait is 2 * 3 = 6 seconds, later ones 3.
    /// </summary>
    private void Rest(float seconds)
    {
        _nextTickToUseSkill = Tick + ToTicksFromSeconds(seconds);
        GetComponent<PlayerController>()!.ServerNotifyStartCooldownBar(seconds);
    }

    private bool CanAttack() =>
        !_health.IsDead()
        && !(_inventory.Exists() && _inventory.AreWeaponSkillsLocked(Tick))
        && !(_movement.Exists() && _movement.IsLockedStunOnTick(Tick))
        && !(_visibility.Exists() && _visibility.HasType(VisibilityType.Barrel));

    private HitInfo? FindTarget()
    {
        _hitController.SetCollisionMask(GameplayHelper.ObstacleHitMask | GameplayHelper.PlayerDamageMask);
        HitInfo? nearest = null;
        var shortest = float.PositiveInfinity;
        var count = _hitController.CheckHitColliders(_radius, NetId, CheckTick, Walls, reduceHitRadiusOnObstacle: false);
        foreach (var hit in _hitController.HittingInfo.AsSpan(0, count))
        {
            // Squared distances give the same order without a square root. Hits at distances 1.5
            // and 1 compare as 2.25 and 1, so the second wins; of two equal ones the first stays.
            var distance = Vector3.DistanceSquared(hit.HitCollider.Transform.Position, Transform.Position);
            if (distance < shortest && IsWorthAttacking(hit.HitCollider.SceneObject))
                (nearest, shortest) = (hit, distance);
        }

        return nearest;
    }

    /// <summary>
    /// Barrels are spared only if the tiger has a tools kit. A target without a visibility
    /// component counts as visible, and one hidden as a barrel can be attacked even if it is
    /// invisible to the tiger.
    /// </summary>
    private bool IsWorthAttacking(SceneObject target) =>
        target.GetComponent<HealthController>().Exists()
        && !target.GetComponent<DestructibleBoxController>().Exists()
        && !(_toolsKit.Exists() && target.GetComponent<BarrelController>().Exists())
        && (target.GetComponent<VisibilityController>() is not { } visibility
            || visibility.HasType(VisibilityType.Barrel)
            || visibility.IsVisibleBy(_visibility) != VisibilityStatus.Invisible);

    private void Prepare(HitInfo target)
    {
        _attackInMotion = true;
        if (_inventory.Exists())
            _inventory.SetInventoryToBufferMode(ToTicksFromSeconds(_attackAnimationDelay));

        RpcPrepareAttack(new Vector2(target.HitDir.X, target.HitDir.Z));
        // Observers hear of the attack before it is known whether it hits, so
        // TigerSpeedBoostPrimalInstinct can extend the boost even on a miss.
        foreach (var observer in SceneObject.Each<IPassiveServer>())
            observer.OnPassiveUsed(SkillSubCategory.AutoAttack);

        StartRoutine(Attack(target.HitCollider));
    }

    /// <summary>
    /// By default the hit comes after 0.2 seconds and the swing ends after 0.4. The cooldown counts
    /// from that end, so the next attack can start about 3.4 seconds after this one did, whether or
    /// not it hit.
    /// </summary>
    private IEnumerator<Wait> Attack(Collider target)
    {
        yield return Wait.Seconds(_attackDelay);
        var didHit = Strike(target);
        yield return Wait.Seconds(_attackAnimationDelay - _attackDelay);
        _attackInMotion = false;
        Rest(_cooldown);
        RpcAfterAttack(didHit);
    }

    /// <summary>Hits the target if it is still within reach, and returns whether it was.</summary>
    private bool Strike(Collider target)
    {
        // The target may be gone, or the tiger dead, after the delay, so both are checked again.
        // The existence check must come before the target is used.
        if (!target.Exists() || _health.IsDead()
            || !_hitController.IsHittingCollider(out var hit, target, _radius, NetId, CheckTick, Walls, reduceHitRadiusOnObstacle: false))
            return false;

        var data = new HitData(
            NetId, -1, _damage, _knockBack, hit.HitDir, hit.HitPoint, 0, SkillCategory.Special, SkillSubCategory.AutoAttack, IsCritical: false, StatusShootArray: null);
        HitDelivery.Deliver(target.SceneObject, data);
        return true;
    }

    private void OnRpcPrepareAttack(Vector2 direction)
    {
        if (!_inventory.Exists())
            return;

        _inventory.SetInventoryToBufferMode(ToTicksFromSeconds(_attackAnimationDelay) - LerpTicks);
        foreach (var aim in SceneObject.Each<IAimWeapon>())
        {
            // Turn first, then lock, so that the aim stays on the target until OnRpcAfterAttack
            // unlocks it.
            aim.ForceAimRotation(direction);
            aim.LockAllRotationChange();
        }

        foreach (var special in SceneObject.Each<ISpecial>())
            special.StartPassive(new SpecialProperties(PassiveName));
    }

    private void OnRpcAfterAttack(bool didHit)
    {
        foreach (var aim in SceneObject.Each<IAimWeapon>())
        {
            aim.UnlockAllRotationChange();
            aim.StopAimRotationImmediately();
        }

        // Damage only tells whether the attack hit, as 1 or 0; TigerSoundController plays the hit
        // sound for values above 0.
        foreach (var special in SceneObject.Each<ISpecial>())
            special.StopPassive(new SpecialProperties(PassiveName, Damage: didHit ? 1 : 0));
    }
}
