/*
 * Carries out the strike from aiming to release. Aim callbacks slow the snake down, PerformAttack
 * locks it in place, and the server's FixedUpdateLoop then lengthens the reach each tick until the
 * head meets something, the snake is stunned or time runs out. EndPounce closes the strike on the
 * server and tells clients to do the same. On both sides movement and aim come free only in
 * UnlockActions, and only one such routine may be pending.
 */
using System.Numerics;
using Engine.Network;
using Engine.Physics;
using Game.Match.Effects;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Items;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Match.Status;
using Game.Match.Visibility;
using Game.Match.Weapons;

namespace Game.Match.Animals;

/// <summary>Special of the snake: its head shoots forward and bites the first target in its way, while its body stays in place.</summary>
public sealed partial class PounceSpecialController : GameNetworkBehaviour, IGameFixedUpdateObserver, IAimWeapon, IInterruptible
{
    [Dependency] private static partial GameCore Core { get; }
    [Dependency] private partial PhysicsWorld Physics { get; }

    private const int PoisonTicks = 20;
    /// <summary>
    /// Distance from the snake's centre to the point where the strike begins.
    /// </summary>
    private const float HeadDistance = 2;
    private const float SecondsOfBite = 3;

    /// <summary>Speed tiers that the snake gains while it aims. It is negative, so it becomes slower.</summary>
    [Field] private int _slowdownOnAimTier = -8;

    /// <summary>Time for which the snake cannot move after the strike, as a multiple of the strike's duration.</summary>
    [Field] private float _endMovementDurationScale = 1.5f;

    [Field] private StatusBehaviour _slowDown = null!;
    [Field] private StatusBehaviour _poison = null!;

    /// <summary>Effect where the snake bites a player.</summary>
    [Field] private SceneObject? _vfxBite;

    /// <summary>
    /// Reused for each search, which therefore sees at most 20 colliders.
    /// </summary>
    private readonly Collider[] _touched = new Collider[20];
    private MovementController _movement = null!;
    private StatusSystem? _statuses;
    private IStatusBehaviourInstance? _aimSlowdown;
    private PounceProperties _pounce;
    /// <summary>
    /// Kept on both sides, whereas _aimSlowdown is set only on the server.
    /// </summary>
    private bool _isAimSlow;
    /// <summary>
    /// On the server it ends with EndPounce, on clients with UnlockActions.
    /// </summary>
    private bool _isActive;
    /// <summary>
    /// Counted from the tick of the input, so a strike that is processed late does not last longer.
    /// </summary>
    private int _endTick;
    private float _holdSeconds;
    private Routine _unlocking;

    public event Action? OnStartAimingPounce;

    public event Action? OnFinishAimingPounce;

    /// <summary>Raised on clients when the snake bites. The value is true if it has bitten a target.</summary>
    public event Action<bool>? OnBiteEnemy;

    public void PerformAttack(PounceProperties pounce)
    {
        // The unlock of an earlier strike would otherwise free the snake during this one.
        StopRoutine(_unlocking);
        // A direction of almost no length cannot be normalized, so the snake then strikes straight
        // ahead.
        _pounce = pounce with { Direction = pounce.Direction.Length() > 1e-5f ? Vector3.Normalize(pounce.Direction) : Transform.Forward };
        // A range of 6 between 2 and 10 gives a share of 0.5, so 800 milliseconds become 0.4
        // seconds, followed by a hold of 0.6 at a scale of 1.5. The shortest strike takes 0
        // seconds and ends at the first update.
        var seconds = pounce.Share * pounce.DurationInMilliseconds / 1000f;
        var ticks = (int)(seconds * GameConstants.TicksPerSecond);
        (_endTick, _holdSeconds, _isActive) = (pounce.StartTick + ticks, seconds * _endMovementDurationScale, true);
        // Practically endless; UnlockActions releases it under the same origin.
        _movement.LockMovement(LockOrigin.AimDynamic, -1, int.MaxValue);
        SceneObject.Face(_pounce.Direction);
        SceneObject.HoldAim();
        if (!IsServer)
        {
            // If the server refuses the strike, it sends no end either, so the client unlocks the movement itself.
            UnlockAfter(seconds + _holdSeconds);
            return;
        }

        if (GetComponent<VisibilityController>() is { } visibility)
            visibility.RefreshAction(2 * ticks);

        RpcStartSpecial(seconds, pounce.Share, pounce.Radius);
    }

    [ExecutionDependency(typeof(MovementController), typeof(MovementSyncController), typeof(MovementEntityInterpolationController))]
    public void FixedUpdateLoop()
    {
        if (!_isActive || !IsServer)
            return;

        var length = _endTick - _pounce.StartTick;
        // The reach grows evenly with time: 2 ticks into a strike of 8 ticks with range 6 it is
        // 1.5. A strike without duration has its full range at once.
        var reach = length > 0 ? _pounce.Range * Math.Clamp((Tick - _pounce.StartTick) / (float)length, 0, 1) : _pounce.Range;
        // The order matters. A stunned snake no longer bites, and the head is tested before the
        // end tick is checked, so the last tick can still hit at full reach.
        if (!_movement.Exists() || _movement.IsLockedStunOnTick(Tick) || TryToPounceObjects(reach) || Tick >= _endTick)
            EndPounce(reach);
    }

    void IAimWeapon.UpdateAimRotation(SkillProfile skillProfile, Vector2 dir, bool isCancelling)
    {
        if (skillProfile.Category == SkillCategory.Special)
            SlowDown(true);
    }

    void IAimWeapon.HideDynamicAim(SkillProfile skillProfile) => StopAiming(skillProfile);

    void IAimWeapon.HideGenericAim(SkillProfile skillProfile) => StopAiming(skillProfile);

    void IAimWeapon.DraggedAimToCenter(SkillProfile skillProfile) => StopAiming(skillProfile);

    /// <summary>
    /// A client frees itself at once, because EndPounce only ends the aiming there. On the server
    /// the strike ends with reach 0, and the usual hold still follows.
    /// </summary>
    void IInterruptible.Interrupt()
    {
        if (!IsServer && _isActive)
            UnlockAfter(0);

        EndPounce(0);
    }

    protected override void AwakeCallback()
    {
        _movement = GetComponent<MovementController>()!;
        _statuses = GetComponent<StatusSystem>();
    }

    /// <summary>
    /// The range is a share from 0 to 1, not a distance. At the start it places this strike between
    /// the shortest and the longest; RpcStopSpecial sends the part of this strike that was covered.
    /// </summary>
    [ClientCall] private partial void RpcStartSpecial(float duration, float range, float size);

    [ClientCall] private partial void RpcStopSpecial(float stopDuration, float range, float size);

    [ClientCall] private partial void RpcBiteVfx(Vector3 bitePosition, bool hasPounced);

    private void OnRpcStartSpecial(float duration, float range, float size) =>
        SceneObject.StartSpecial(new SpecialProperties("Pounce", Duration: duration, Radius: size, Range: range));

    private void OnRpcStopSpecial(float stopDuration, float range, float size)
    {
        // Replaces the client's own timer, which was set for a strike of full length. A host has
        // already started its unlock in EndPounce.
        if (!IsServer)
            UnlockAfter(stopDuration);

        SceneObject.StopSpecial(new SpecialProperties("Pounce", Duration: stopDuration, Radius: size, Range: range));
    }

    private void OnRpcBiteVfx(Vector3 bitePosition, bool hasPounced)
    {
        OnBiteEnemy?.Invoke(hasPounced);
        if (!hasPounced || !_vfxBite.Exists())
            return;

        var shown = _vfxBite.Instantiate();
        shown.Transform.Position = bitePosition;
        // The copy belongs to nobody else, so it has to remove itself.
        shown.AddComponent<SelfDestroyAfterDelayController>().Delay = SecondsOfBite;
    }

    private void StopAiming(SkillProfile? skill)
    {
        if (skill is { Category: SkillCategory.Special })
            SlowDown(false);
    }

    private void SlowDown(bool isAiming)
    {
        // Aim updates can repeat while the player aims. Without this check each would raise the
        // event again and replace the status.
        if (_isAimSlow == isAiming)
            return;

        _isAimSlow = isAiming;
        (isAiming ? OnStartAimingPounce : OnFinishAimingPounce)?.Invoke();
        if (!IsServer || !_statuses.Exists())
            return;

        _aimSlowdown?.Remove();
        // Added without a duration, so the instance is kept to remove it when the aiming ends.
        _aimSlowdown = isAiming
            ? _statuses.Add(_slowDown, null, NetId, new Dictionary<string, float> { [StatusAttributes.Value] = _slowdownOnAimTier }, EffectType.None)
            : null;
    }

    /// <returns>True if the head has met a target or an obstacle.</returns>
    private bool TryToPounceObjects(float reach)
    {
        var start = Transform.Position + HeadDistance * _pounce.Direction;
        // The box covers the whole way from the start, so a fast head cannot skip a target between
        // two ticks. With radius 1 and reach 5, the way is 4 and the half length 3, centred 2
        // ahead of the start: it spans from 1 behind the start to 5 ahead. A reach below 1 leaves
        // a cube around the start.
        var way = MathF.Max(reach - 1, 0);
        var head = new Vector3(_pounce.Radius, _pounce.Radius, _pounce.Radius + way / 2);
        // The rotation turns the box's long z axis into the direction of the strike.
        var count = Physics.OverlapBox(
            start + way / 2 * _pounce.Direction, head, Rotation.Look(_pounce.Direction, Vector3.UnitY), _touched, GameplayHelper.PlayerDamageMask | GameplayHelper.ObstaclesProjectileHitMask);
        Collider? nearest = null;
        foreach (var touched in _touched.AsSpan(0, count))
        {
            // The snake itself, its team and players behind obstacles are passed over. Of the
            // rest, the one whose centre is nearest to the start is taken.
            if (!IsAlly(touched) && !IsCovered(touched) && (!nearest.Exists() || DistanceTo(touched) < DistanceTo(nearest)))
                nearest = touched;
        }

        // Drops the references to the colliders until the next search.
        Array.Clear(_touched);
        if (!nearest.Exists())
            return false;

        Bite(nearest, nearest.ClosestPoint(start));
        // Also true if Bite did no harm, so a wall or an invincible player stops the head too.
        return true;

        float DistanceTo(Collider touched) => Vector3.DistanceSquared(touched.Transform.Position, start);
    }

    private bool IsAlly(Collider collider) =>
        collider.SceneObject == SceneObject
        || (collider.GetComponent<PlayerController>() is { } player && Core.RefereeHolder.IsSameTeam(player.NetId, NetId, strongOnly: false));

    /// <summary>Whether a player stands behind an obstacle. Its centre may be farther away than the player, as a wall is long.</summary>
    private bool IsCovered(Collider collider) =>
        collider.GetComponent<PlayerController>().Exists() && GameplayHelper.IsBetween(GameplayHelper.ObstaclesProjectileHitMask, SceneObject, collider.SceneObject);

    private void Bite(Collider bitten, Vector3 point)
    {
        var target = bitten.SceneObject;
        // True both for a player hiding in a barrel and for a barrel itself.
        var isInBarrel = target.GetComponent<VisibilityController>() is { } visibility && visibility.HasType(VisibilityType.Barrel)
            || target.GetComponent<BarrelController>().Exists();
        // Invincible players do not count, so unless a barrel is involved they get neither damage,
        // poison nor the bite effect.
        var isPlayer = target.GetComponent<PlayerController>().Exists() && target.GetComponent<HealthController>() is { Invincible: false };
        if (!isInBarrel && !isPlayer)
            return;

        // A barrel keeps the poison off, but the damage is still delivered.
        if (!isInBarrel)
            Poison(target);

        HitDelivery.Deliver(target, new HitData(
            NetId, -1, _pounce.Damage, _pounce.Knockback, _pounce.Direction, point, 0, SkillCategory.Special, SkillSubCategory.Pounce, IsCritical: false, StatusShootArray: null));
        RpcBiteVfx(bitten.Bounds.Center, hasPounced: true);
    }

    private void Poison(SceneObject target)
    {
        if (target.GetComponent<StatusSystem>() is not { } statuses)
            return;

        var attributes = new Dictionary<string, float>
        {
            [StatusAttributes.DamageTick] = PoisonTicks,
            [StatusAttributes.Damage] = _pounce.PoisonDamage,
            [StatusAttributes.AttackerId] = NetId,
        };
        // The duration is given in seconds and has to be turned into ticks.
        statuses.Apply(_poison, _pounce.PoisonDurationInSeconds * GameConstants.TicksPerSecond, NetId, attributes, EffectType.SnakePoisonFangs);
        // Reached only for targets that can carry statuses. The instinct itself checks whether it
        // is enabled.
        GetComponent<NeurotoxinsOnSkillPrimalInstinct>()?.ApplySlowOnTarget(target);
    }

    private void EndPounce(float reach)
    {
        // Done on both sides and before the check below, so that aiming ends even if no strike is
        // active.
        SlowDown(false);
        if (!IsServer || !_isActive)
            return;

        // Cleared at once, so a later interrupt neither restarts the hold nor sends a second stop.
        _isActive = false;
        UnlockAfter(_holdSeconds);
        // A reach of 1.5 in a strike of 6 is sent as 0.25. A range of 0 is sent as 0 to avoid a
        // division by zero.
        RpcStopSpecial(_holdSeconds, _pounce.Range > 0 ? reach / _pounce.Range : 0, _pounce.Radius);
    }

    private void UnlockAfter(float seconds)
    {
        // The latest call decides the time of release; an older routine must not unlock earlier.
        StopRoutine(_unlocking);
        _unlocking = StartRoutine(UnlockActions(seconds));
    }

    private IEnumerator<Wait> UnlockActions(float seconds)
    {
        if (seconds > 0)
            yield return Wait.Seconds(seconds);

        // This is what ends the strike on clients, since EndPounce returns early there.
        _isActive = false;
        if (_movement.Exists())
            _movement.UnlockMovement(LockOrigin.AimDynamic, 0);

        SceneObject.ReleaseAim();
    }
}
