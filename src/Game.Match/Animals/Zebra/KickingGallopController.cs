/*
 * Execute fixes the direction and area of the kick, and on the server also locks the zebra and
 * sets the tick of the kick. FixedUpdateLoop waits for that tick, then frees the zebra, hits what
 * is in the area, pushes the zebra forward and starts its gallop. A stun or a fall ends the
 * special early without a kick. Finish is the shared way out of all these cases, and the client
 * calls carry the start and end to the renderers.
 */
using System.Numerics;
using Engine.Network;
using Game.Match.Arena;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Match.Visibility;
using Game.Match.Weapons;
using Game.Platform.Objects;

namespace Game.Match.Animals;

/// <summary>Special of the zebra: it kicks the enemies behind it, leaps forward and gallops.</summary>
public sealed partial class KickingGallopController : GameNetworkBehaviour, IGameFixedUpdateObserver, IHealth
{
    [Dependency] private static partial GameCore Core { get; }

    /// <summary>
    /// KickHint draws its circle with this value too, so a different _kickOffset on a zebra would
    /// move the real area away from the hint.
    /// </summary>
    public const float UsualOffset = 0.5f;

    private const string Special = nameof(SkillSubCategory.KickingGallop);

    /// <summary>Distance by which the kicked area reaches ahead of the zebra's centre, in world units.</summary>
    [Field] private float _kickOffset = UsualOffset;

    private MovementController _movement = null!;
    private GameInventoryController _inventory = null!;
    private HitController _hitController = null!;
    private GallopController? _gallop;
    private Vector3 _kickCenter;
    private Vector3 _forward;
    private float _radius;
    private float _knockback;
    private float _dash;
    private int _damage;
    private int _endTick = -1;
    private bool _isActive;

    /// <param name="damage">Damage of the kick.</param>
    /// <param name="knockback">Strength with which the kick pushes its victims.</param>
    /// <param name="radius">Radius of the kicked area.</param>
    /// <param name="dash">Strength of the zebra's leap forward.</param>
    /// <param name="durationInTicks">Ticks for which the zebra stands still before it kicks.</param>
    public void Execute(int damage, float knockback, float radius, float dash, int durationInTicks)
    {
        (_damage, _knockback, _radius, _dash) = (damage, knockback, radius, dash);
        // Kept from the start, so that kick and leap follow this direction even if the zebra faces
        // elsewhere when the wait ends.
        _forward = Transform.Forward;
        // With a radius of 2 and an offset of 0.5 the centre lies 1.5 behind the zebra, so the
        // area reaches 0.5 ahead and 3.5 behind.
        _kickCenter = Transform.Position - _forward * (radius - _kickOffset);
        if (!IsServer)
            return;

        (_isActive, _endTick) = (true, Tick + durationInTicks);
        // Both locks are released in Finish, so each way of ending the special has to pass through
        // it.
        _movement.LockMovement(LockOrigin.KickingGallopSpecial, -1, int.MaxValue);
        _inventory.LockInventory(LockOrigin.KickingGallopSpecial, -1, int.MaxValue);
        RpcStartKick();
    }

    [ExecutionDependency(typeof(MovementController), typeof(MovementSyncController), typeof(MovementEntityInterpolationController))]
    public void FixedUpdateLoop()
    {
        if (!IsServer || !_isActive)
            return;

        // A stun during the wait cancels the kick, the leap and the gallop together.
        if (!_movement.Exists() || _movement.IsLockedStunOnTick(Tick))
        {
            Finish();
            return;
        }

        if (Tick < _endTick)
            return;

        // Must come before the leap and the gallop: it unlocks the movement, and GallopController
        // ends a gallop while the movement is locked. The stored centre and direction stay valid
        // for Kick.
        Finish();
        Kick();
        _movement.AddSyncForce(_forward * _dash, Tick, MovementForceType.SelfKnockback);
        // The gallop begins without its usual running time.
        if (_gallop.Exists())
            _gallop.StartToGallop();
    }

    void IHealth.OnFall() => Finish();

    protected override void AwakeCallback()
    {
        _movement = GetComponent<MovementController>()!;
        _inventory = GetComponent<GameInventoryController>()!;
        _hitController = GetComponent<HitController>()!;
        _gallop = GetComponent<GallopController>();
    }

    [ClientCall] private partial void RpcStartKick();

    [ClientCall] private partial void RpcEndKick(Vector3 center, float radius);

    private void OnRpcStartKick()
    {
        // The server has already locked the inventory in Execute; clients do so here and unlock it
        // in OnRpcEndKick.
        if (!IsServer)
            _inventory.LockInventory(LockOrigin.KickingGallopSpecial, -1, int.MaxValue);

        SceneObject.Face(Transform.Forward);
        SceneObject.HoldAim();
        SceneObject.StartSpecial(new SpecialProperties(Special));
    }

    private void OnRpcEndKick(Vector3 center, float radius)
    {
        _inventory.UnlockInventory(LockOrigin.KickingGallopSpecial, 0);
        SceneObject.ReleaseAim();
        SceneObject.StopSpecial(new SpecialProperties(Special, Radius: radius, Position: center));
        ArenaInteractableController.TriggerAround(center, radius);
    }

    private void Finish()
    {
        // Makes a further call harmless, such as a fall when no special is running.
        if (!IsServer || !_isActive)
            return;

        _isActive = false;
        _inventory.UnlockInventory(LockOrigin.KickingGallopSpecial, 0);
        // Checked because FixedUpdateLoop also comes here when the movement controller is gone.
        if (_movement.Exists())
            _movement.UnlockMovement(LockOrigin.KickingGallopSpecial, 0);

        RpcEndKick(_kickCenter, _radius);
    }

    private void Kick()
    {
        _hitController.SetCollisionMask(GameplayHelper.PlayerDamageMask | GameplayHelper.ObstacleHitMask);
        var hits = _hitController.CheckHitColliders(_radius, NetId, Tick, rayCastLayer: 0, reduceHitRadiusOnObstacle: false, firstPosition: _kickCenter);
        // Only the first entries, as many as the check returned, belong to this kick.
        foreach (var hit in _hitController.HittingInfo.AsSpan(0, hits))
        {
            var target = hit.HitCollider.SceneObject;
            // The area reaches past the zebra's own centre, so the zebra must be left out. Flying
            // players are not hit either.
            if (target == SceneObject || target.GetComponent<PlayerStatusController>() is { Status: PlayerStatus.Flying })
                continue;

            // Victims are pushed backwards, opposite to the leap.
            HitDelivery.Deliver(target, new HitData(
                NetId, -1, _damage, _knockback, -_forward, hit.HitPoint, 0, SkillCategory.Special, SkillSubCategory.KickingGallop, IsCritical: false, StatusShootArray: null));
            if (target.GetComponent<VisibilityController>() is { } visibility)
                visibility.RefreshAction();

            // Listeners are told of each target after its hit was delivered, and also of targets
            // that are not players; they must filter for themselves.
            foreach (var observer in SceneObject.Each<IKickListener>())
                observer.OnKick(target);
        }
    }
}
