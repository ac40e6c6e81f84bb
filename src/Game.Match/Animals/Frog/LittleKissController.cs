/*
 * Runs the frog's tongue attack as a chain of tweens on the server and replays it on clients.
 * Execute starts the tongue tween, whose steps call Lash to look for a target. A hit leads through
 * Stick to LeapTo, a miss or a stun to PullBack; both ways end in Complete, which schedules
 * Release after a delay. IsExecuting guards the chain: Execute sets it, Complete clears it, and
 * Lash, PullBack, Fly, Arrive and Complete do nothing without it. The server announces its steps
 * through Rpc calls, whose OnRpc handlers pass them to the renderers through Show.
 */
using System.Numerics;
using Engine.Network;
using Engine.Physics;
using Game.Match.Arena;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Inventory;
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

/// <summary>The frog's special: it shoots out its tongue and leaps to the first target that it hits.</summary>
/// <remarks>Only the server's simulation has an effect. Clients replay it.</remarks>
public sealed partial class LittleKissController : GameNetworkBehaviour, IGameFixedUpdateObserver, ILake, IHealth
{
    [Dependency] private static partial GameCore Core { get; }
    [Dependency] private static partial LayerNames LayerNames { get; }
    [Dependency] private partial PhysicsWorld Physics { get; }

    /// <summary>
    /// Passed to RefreshAction when the tongue shoots out, for a frog that has a
    /// VisibilityController.
    /// </summary>
    private const int VisibleTicks = 20;

    /// <summary>A victim who was pushed less than this is not moved, in world units.</summary>
    private const float SmallestShift = 0.05f;

    /// <summary>Layers that the tongue hits.</summary>
    [Field] private LayerMask _hitLayer;

    /// <summary>Height of the frog's mouth in world units.</summary>
    [Field] private float _height = 0.6f;

    [Field] private Ease _tongueLashingEase = Ease.OutQuad;
    [Field] private Ease _pullBackEase = Ease.InQuad;
    [Field] private Ease _jumpToTargetEase = Ease.InOutQuad;

    /// <summary>
    /// Reused by TryFindTarget and by Arrive in LeapTo, so each clears it before its query and must
    /// not rely on older contents.
    /// </summary>
    private readonly List<Collider> _touched = [];
    private readonly List<RaycastHit> _swept = [];
    private GameInventoryController _inventory = null!;
    private MovementController _movement = null!;
    private HealthController _health = null!;
    private VisibilityController? _visibility;
    /// <summary>
    /// Filled in StartCallback from the skill in the special slot; Execute must not run before
    /// that.
    /// </summary>
    private LittleKissParameters _parameters;
    private Tween _tongue;
    private Tween _leap;
    /// <summary>
    /// Pending Release after the end of a special. EndTweens leaves it alone, because it outlives
    /// the special itself.
    /// </summary>
    private Tween _release;
    private Vector3 _direction;
    private Vector3 _origin;
    /// <summary>
    /// Distance from _origin to the tip at the last search. TryFindTarget uses it to tell which
    /// part of the way is new.
    /// </summary>
    private float _reach;

    /// <summary>Raised on the server when the tongue hits an enemy.</summary>
    public event Action<PlayerController>? OnOpponentHit;

    [Sync] private partial bool IsSwimming { get; set; }
    [Sync] private partial bool IsExecuting { get; set; }

    /// <summary>Cooldown in milliseconds, counted from the end of the special.</summary>
    [Sync] private partial short CurrentCooldown { get; set; }

    /// <summary>Name by which renderers recognise the special.</summary>
    public static string SkillName => nameof(SkillSubCategory.LittleKiss);

    /// <summary>Position of the tongue's tip.</summary>
    public Vector3 TonguePosition { get; private set; }

    /// <summary>
    /// The input system reads this to refuse the special while the frog swims.
    /// </summary>
    public bool IsBlocked => IsSwimming;

    private Vector3 Mouth => Transform.Position + _height * Vector3.UnitY;

    /// <summary>On the server, shoots out the tongue.</summary>
    public void Execute(Vector3 direction)
    {
        if (!ServerOnly() || IsExecuting)
            return;

        // Set before the tween starts, because Lash and the later steps give up without it.
        IsExecuting = true;
        // Finishes a release that is still pending from the last use before the new locks are
        // taken. If it ran later, it would lift the locks of this use, since both share the same
        // origin.
        _release.Kill(complete: true);
        _inventory.LockInventory(LockOrigin.LittleKissActivation, -1, int.MaxValue);
        _movement.LockMovement(LockOrigin.LittleKissActivation, -1, int.MaxValue);
        if (_visibility.Exists())
            _visibility.RefreshAction(VisibleTicks);

        RpcLockAim();
        _direction = direction;
        // The tip starts one radius in front of the mouth, and all distances of the sweep count
        // from this point. With a radius of 0.5 and a range of 6, it ends 6.5 units from the
        // mouth.
        TonguePosition = _origin = Mouth + direction * _parameters.Radius;
        _reach = 0;
        _tongue = Tween.Value(_origin, _origin + direction * _parameters.Range, _parameters.MaxDuration, Lash).Ease(_tongueLashingEase).OnComplete(PullBack);
        RpcExecute(direction, _parameters.Range, _parameters.MaxDuration);
    }

    /// <summary>Changes the cooldown of the present use.</summary>
    /// <param name="cooldown">Cooldown in milliseconds.</param>
    public void SetPrimalCooldown(short cooldown) => CurrentCooldown = cooldown;

    /// <summary>Postpones the cooldown during the special, so that it counts from its end.</summary>
    public void FixedUpdateLoop()
    {
        // Each tick moves the ready time ahead again, so the last value set before the end stays.
        // A cooldown shortened by SetPrimalCooldown therefore counts, although Complete restores
        // the normal value afterwards.
        if (IsExecuting)
            _inventory.SetTick(InventorySlotType.Special, Tick + ToTicks(CurrentCooldown));
    }

    public void StartSwimming() => SetSwimming(true);

    public void StopSwimming() => SetSwimming(false);

    public void StartUnderWater()
    {
    }

    public void StopUnderWater(bool isGoingToGround)
    {
    }

    /// <summary>
    /// A fall ends the special through Complete, so that the locks are still released.
    /// </summary>
    void IHealth.OnFall() => Abandon();

    protected override void AwakeCallback()
    {
        _inventory = GetComponent<GameInventoryController>()!;
        _movement = GetComponent<MovementController>()!;
        _health = GetComponent<HealthController>()!;
        _visibility = GetComponent<VisibilityController>();
    }

    protected override void StartCallback()
    {
        _parameters = LittleKissParameters.Of(_inventory.GetSkillInSlot(InventorySlotType.Special)!.SkillData);
        // The cooldown is synced, so only the server writes it.
        if (IsServer)
            CurrentCooldown = _parameters.Cooldown;
    }

    protected override void OnDestroy()
    {
        EndTweens();
        // Killed without completing, since Release would work on components of an object that is
        // being destroyed.
        _release.Kill();
        base.OnDestroy();
    }

    /// <summary>
    /// Range and duration travel with the call, so that a client can replay the tongue without
    /// reading its own _parameters.
    /// </summary>
    [ClientCall] private partial void RpcExecute(Vector3 direction, float range, float maxDuration);

    [ClientCall] private partial void RpcLockTargetInventory(uint targetNetId, float stunSeconds);

    [ClientCall(IsForViewers = true)] private partial void RpcJumpToTarget(Vector3 tonguePosition);

    [ClientCall] private partial void RpcPullBack(float tongueSpeed);

    [ClientCall] private partial void RpcOnSpecialComplete();

    [ClientCall] private partial void RpcLockAim();

    [ClientCall] private partial void RpcUnlockAim();

    private void SetSwimming(bool isSwimming)
    {
        if (IsServer)
            IsSwimming = isSwimming;
    }

    private void Lash(Vector3 tip)
    {
        // Complete may have ended the special before this step arrives.
        if (!IsExecuting)
            return;

        TonguePosition = tip;
        // The hit is checked first, so that a frog that is stunned in the same tick still leaps.
        if (TryFindTarget(out var hit))
        {
            // Stops the tongue before the leap begins; otherwise it would keep moving the tip and
            // finish with PullBack.
            _tongue.Kill();

            // The frog leaps to the tip, which flies farther in a frame than a wall is thick.
            TonguePosition = _origin + _direction * hit.Distance;
            Stick(hit);
        }
        else if (!_movement.Exists() || _movement.IsLockedStunOnTick(Tick))
        {
            // A stunned frog, or one without movement, draws the tongue back from where the tip is
            // now instead of from full range.
            _tongue.Kill();
            PullBack();
        }
    }

    private bool TryFindTarget(out RaycastHit target)
    {
        target = default;
        _touched.Clear();
        _swept.Clear();
        Physics.OverlapSphere(TonguePosition, _parameters.Radius, _touched, _hitLayer);
        // Keeps the reach of the last search before it is overwritten. If the tip went from 2 to 3
        // units, a hit at 2.4 counts as new, while one at 1.5 counts only if the tip still touches
        // it. In the first search the old reach is 0, so the whole way counts.
        var (before, shortest) = (_reach, float.PositiveInfinity);
        _reach = Vector3.Distance(_origin, TonguePosition);
        Physics.SphereCastAll(_origin, _parameters.Radius, _direction, _swept, _reach, _hitLayer);
        foreach (var hit in _swept)
        {
            // In a long frame the tip may pass a target, so the whole way of this frame counts.
            var isTouched = hit.Distance >= before || _touched.Contains(hit.Collider);
            // Skips the frog's own colliders and its team, so the tongue passes through allies to
            // whatever stands behind them.
            if (!isTouched || hit.Collider.SceneObject == SceneObject || IsAlly(hit.Collider))
                continue;

            // The cast reports distance 0 for a collider that it touches at the start, so the real distance is used.
            var distance = hit.Distance > 0 ? hit.Distance : Vector3.Distance(Transform.Position, hit.Collider.Transform.Position);
            // Keeps the nearest candidate whatever the order of the sweep: of 3.1 and 2.8 the
            // second wins, and on a tie the first one found stays.
            if (distance < shortest)
                (target, shortest) = (hit, distance);
        }

        // The shortest distance is still infinite if no candidate passed the checks.
        return shortest < float.PositiveInfinity;
    }

    /// <summary>
    /// A collider without a player, such as a wall, is no ally and can therefore be a target.
    /// </summary>
    private bool IsAlly(Collider collider) =>
        collider.GetComponent<PlayerController>() is { } player && Core.RefereeHolder.IsSameTeam(player.NetId, NetId, strongOnly: false);

    private void Stick(in RaycastHit hit)
    {
        // Stays null for a target that is no player. The frog still leaps to it, but nothing is
        // stunned or held in place.
        MovementController? held = null;
        if (hit.Collider.GetComponent<PlayerController>() is { } player)
        {
            held = player.GetComponent<MovementController>();
            Stun(player, held, hit.Point);
        }

        LeapTo(hit.Collider, held);
    }

    private void Stun(PlayerController player, MovementController? held, Vector3 point)
    {
        var seconds = _parameters.StunInSeconds;
        if (held.Exists())
            held.LockMovement(LockOrigin.LittleKissSpecial, ToTicksFromSeconds(seconds), int.MaxValue);

        // This hit carries no damage; the real damage follows in Arrive, once the frog has landed.
        Hit(player.SceneObject, point, damage: 0, knockback: 0);
        LockInventory(player.SceneObject, seconds);
        RpcLockTargetInventory(player.NetId, seconds);
        OnOpponentHit?.Invoke(player);
    }

    private void LeapTo(Collider target, MovementController? held)
    {
        SceneObject.Layer = LayerNames.Find("Flying");
        // Remembers where the victim stood when caught, so that Fly can put it back there if it is
        // pushed away during the leap.
        var place = target.Transform.Position;
        var from = Transform.Position;
        var to = PhysicsHelper.GetLanding(TonguePosition with { Y = 0 });
        // The time follows from the distance, so the average speed is the same for near and far
        // targets: 6 units at a speed of 12 take half a second.
        _leap = Tween.Value(from, to, Vector3.Distance(from, to) / _parameters.TravelSpeed, Fly).Ease(_jumpToTargetEase).OnComplete(Arrive);
        RpcJumpToTarget(TonguePosition);

        void Fly(Vector3 position)
        {
            if (!IsExecuting || !_movement.Exists())
                return;

            _movement.SyncWarp(position);
            // Small shifts are ignored, so the victim is not warped at every step: 0.03 units are
            // left alone, 0.2 are undone.
            if (held.Exists() && Vector3.Distance(held.Transform.Position, place) > SmallestShift)
                held.SyncWarp(place);
        }

        void Arrive()
        {
            if (!IsExecuting)
                return;

            try
            {
                _touched.Clear();
                Physics.OverlapSphere(TonguePosition, _parameters.DamageRadius, _touched, _hitLayer);
                // The target may be gone or out of reach by now. Only the collider that the tongue
                // caught is hurt, not others inside the radius.
                if (target.Exists() && _touched.Contains(target))
                    Hit(target.SceneObject, TonguePosition, _parameters.Damage, _parameters.Knockback);
            }
            catch (Exception exception)
            {
                // A failing hit is reported and not passed on, because Complete must still run;
                // without it the frog would keep its locks and its flying layer.
                GameCore.Report(exception);
            }

            Complete();
        }
    }

    private void Hit(SceneObject target, Vector3 point, int damage, float knockback) => HitDelivery.Deliver(target, new HitData(
        NetId, -1, damage, knockback, _direction, point, 0, SkillCategory.Special, SkillSubCategory.LittleKiss, IsCritical: false, StatusShootArray: null));

    private void PullBack()
    {
        if (!IsExecuting)
            return;

        RpcPullBack(_parameters.TongueSpeed);
        // Uses Follow and not Lash, so the returning tongue catches nobody. At a speed of 10, a
        // tip 4 units away is back after 0.4 seconds.
        _tongue = Tween.Value(TonguePosition, Mouth, Vector3.Distance(TonguePosition, Mouth) / _parameters.TongueSpeed, Follow).OnComplete(Complete);
    }

    private void Follow(Vector3 tip) => TonguePosition = tip;

    /// <summary>Ends the special early if the frog is knocked down.</summary>
    private void Abandon()
    {
        if (IsServer && IsExecuting)
            Complete();
    }

    private void Complete()
    {
        if (!IsExecuting)
            return;

        // Runs while _release is not yet set for this use, and stops a tongue or leap that Abandon
        // has interrupted.
        EndTweens();
        IsExecuting = false;
        ReturnToGround();
        // Undoes a cooldown shortened during this use, so that the next one starts with the normal
        // value.
        CurrentCooldown = _parameters.Cooldown;
        RpcOnSpecialComplete();
        _release = Tween.After(_parameters.EndDelayInSeconds, Release);
    }

    private void Release()
    {
        // The delay may outlast the frog, and its movement may be gone even when the object is
        // not.
        if (!SceneObject.Exists())
            return;

        _inventory.UnlockInventory(LockOrigin.LittleKissActivation, 0);
        if (_movement.Exists())
            _movement.UnlockMovement(LockOrigin.LittleKissActivation, 0);

        RpcUnlockAim();
    }

    private void EndTweens()
    {
        _tongue.Kill();
        _leap.Kill();
    }

    private void ReturnToGround()
    {
        // A dead frog keeps its present layer and is not made a player target again.
        if (!_health.IsDead())
            SceneObject.Layer = LayerNames.Find("Player");
    }

    private static void LockInventory(SceneObject target, float seconds)
    {
        if (target.GetComponent<GameInventoryController>() is { } inventory)
            inventory.LockInventory(LockOrigin.LittleKissSpecial, ToTicksFromSeconds(seconds), int.MaxValue);
    }

    private void OnRpcExecute(Vector3 direction, float range, float maxDuration)
    {
        // The server is skipped here because its own tween already moves the tip and searches for
        // targets; a second one would replace it in _tongue. The renderers are told in both cases.
        if (!IsServer)
        {
            _tongue.Kill();
            TonguePosition = Mouth;
            _tongue = Tween.Value(Mouth, Mouth + direction * range, maxDuration, Follow).Ease(_tongueLashingEase);
        }

        Show(FrogSpecialState.Start);
    }

    private void OnRpcLockTargetInventory(uint targetNetId, float stunSeconds)
    {
        // The server has already locked the inventory in Stun. On a client the victim may be
        // unknown, and then nothing is locked.
        var target = IsServer ? null : GameNetworkHelper.GetObjectFromNetIdValue(targetNetId);
        if (target.Exists())
            LockInventory(target, stunSeconds);
    }

    private void OnRpcJumpToTarget(Vector3 tonguePosition)
    {
        if (!IsServer)
        {
            // Fixes the tip at the point of the hit. Clients start no leap tween of their own.
            _tongue.Kill();
            SceneObject.Layer = LayerNames.Find("Flying");
            TonguePosition = tonguePosition;
        }

        Show(FrogSpecialState.TongueHit);
    }

    private void OnRpcPullBack(float tongueSpeed)
    {
        Show(FrogSpecialState.PullBack);
        if (IsServer)
            return;

        // The replayed tongue may still be on its way out, for example after a stun, so it is
        // stopped before the way back starts at the present tip.
        _tongue.Kill();
        _tongue = Tween.Value(TonguePosition, Mouth, Vector3.Distance(TonguePosition, Mouth) / tongueSpeed, Follow).Ease(_pullBackEase);
    }

    private void OnRpcOnSpecialComplete()
    {
        if (!IsServer)
        {
            _tongue.Kill();
            ReturnToGround();
        }

        Show(FrogSpecialState.Finish);
    }

    private void OnRpcLockAim()
    {
        foreach (var aimed in SceneObject.Each<IAimWeapon>())
            aimed.LockAllRotationChange();
    }

    private void OnRpcUnlockAim()
    {
        foreach (var aimed in SceneObject.Each<IAimWeapon>())
        {
            aimed.UnlockAllRotationChange();
            aimed.StopAimRotationImmediately();
        }
    }

    /// <summary>
    /// The step travels as a number in Detail, from which the sound controller casts it back to
    /// FrogSpecialState.
    /// </summary>
    private void Show(FrogSpecialState step) => SceneObject.StartSpecial(new SpecialProperties(SkillName) { Detail = (int)step });
}
