using System.Numerics;
using Engine.Network;
using Engine.Physics;
using Game.Match.Animals;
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

namespace Game.Match.Animals;

/// <summary>Shoots out the crab's claw, which returns with the first enemy or object that it touches.</summary>
/// <remarks>
/// Server and clients each simulate a claw, but only the server's catches players. Clients wait for its word, or they would drag a
/// player along after a near miss.
/// </remarks>
public sealed partial class ClawGrabController : GameNetworkBehaviour, IInterruptible
{
    [Dependency] private static partial GameCore Core { get; }
    [Dependency] private partial PhysicsWorld Physics { get; }

    private const string Special = "ClawGrab";
    private const float LongestSweep = 2;
    private const int VisibleTicks = 20;

    /// <summary>Milliseconds for which the caught player is certainly held, for each second of the way back.</summary>
    private const float HeldMillisecondsPerSecond = 500;

    private readonly List<Collider> _around = [];
    private MovementController _movement = null!;
    private Captive? _captive;
    private IPullable? _thing;
    private Tween _travel;
    private Vector3 _direction;
    private Vector3 _swept;
    private Vector3 _hitPoint;
    private float _range;
    private float _duration;
    private float _grabSize;
    private int _stun;
    private int _damage;
    private bool _isPull;
    private bool _isReturning;

    /// <summary>True while the claw is away from the crab.</summary>
    public bool IsTravelling { get; private set; }

    public Vector3 ClawPosition { get; private set; }

    private static int CollisionLayer => GameplayHelper.PlayerDamageMask | GameplayHelper.ObstaclesProjectileHitMask;

    /// <param name="direction">Direction of the claw.</param>
    /// <param name="stun">Milliseconds for which the caught player is stunned afterwards.</param>
    /// <param name="range">Range of the claw in world units.</param>
    /// <param name="duration">Milliseconds for the way out, and the same for the way back.</param>
    /// <param name="radius">Radius of the claw in world units.</param>
    /// <param name="isSubCategory">True if the claw only hits and does not pull anyone.</param>
    /// <param name="damage">Damage to the caught player.</param>
    public void Setup(Vector3 direction, int stun, float range, int duration, float radius, bool isSubCategory, int damage)
    {
        Finish();
        (_stun, _range, _duration, _grabSize, _isPull, _damage) = (stun, range, duration / 1000f, radius, !isSubCategory, damage);
        _direction = direction.Length() > 1e-5f ? Vector3.Normalize(direction) : Transform.Forward;
        _movement.LockMovement(LockOrigin.ClawGrabBuffer, -1, int.MaxValue);
        if (IsServer && GetComponent<VisibilityController>() is { } visibility)
            visibility.RefreshAction(VisibleTicks);

        (IsTravelling, _isReturning, ClawPosition, _swept, _hitPoint) = (true, false, Transform.Position, Transform.Position, Transform.Position);
        ShowStep(0);
        SceneObject.Face(_direction);
        SceneObject.HoldAim();
        _travel = Tween.Value(ClawPosition, ClawPosition + _direction * _range, _duration, GoOut).Ease(Ease.InCirc).OnComplete(Turn);
    }

    void IInterruptible.Interrupt() => Finish();

    protected override void AwakeCallback() => _movement = GetComponent<MovementController>()!;

    protected override void OnDestroy()
    {
        Finish();
        base.OnDestroy();
    }

    [ClientCall] private partial void RpcCatch(uint player);

    private void OnRpcCatch(uint player)
    {
        var caught = GameNetworkHelper.GetObjectFromNetIdValue<PlayerController>(player);
        if (IsServer || !IsTravelling || !caught.Exists())
            return;

        // The claw goes to the player, not the player to the claw, which may have missed here.
        ClawPosition = caught.Transform.Position;
        _captive = new Captive(caught, SceneObject, LockOrigin.ClawGrabSpecial);
        Return();
    }

    private void GoOut(Vector3 position)
    {
        if (!IsTravelling)
            return;

        if (IsServer && _movement.IsLockedStunOnTick(Tick))
        {
            Return();
            return;
        }

        ClawPosition = position;
        var way = position - _swept;
        if (way != Vector3.Zero
            && Physics.BoxCast(
                _swept + Vector3.UnitY, new Vector3(_grabSize), way, Rotation.Look(way, Vector3.UnitY), out var hit, MathF.Min(way.Length(), LongestSweep), CollisionLayer)
            && CanCatch(hit.Collider))
        {
            (_hitPoint, ClawPosition) = (hit.Point, _swept + Vector3.Normalize(way) * hit.Distance);
            Catch(hit.Collider);
            Turn();
            return;
        }

        _swept = position;
    }

    /// <summary>Catches everything near the claw at the end of its way, and returns.</summary>
    private void Turn()
    {
        if (!IsTravelling)
            return;

        if (_captive == null && !_thing.Exists())
        {
            Physics.OverlapSphere(ClawPosition, _grabSize, _around, CollisionLayer);
            foreach (var collider in _around)
            {
                if (CanCatch(collider))
                    Catch(collider);
            }

            _around.Clear();
        }

        Return();
    }

    private bool CanCatch(Collider collider) =>
        collider.SceneObject != SceneObject
        && (collider.GetComponent<PlayerController>() is not { } player || !Core.RefereeHolder.IsSameTeam(player.NetId, NetId, strongOnly: false));

    private void Catch(Collider collider)
    {
        if (collider.GetComponent<PlayerController>() is not { } player)
            _thing = collider.GetComponent<IPullable>();
        else if (IsServer && !GameplayHelper.IsBetween(GameplayHelper.ObstaclesProjectileHitMask, SceneObject, player.SceneObject))
            _captive = new Captive(player, SceneObject, LockOrigin.ClawGrabSpecial);
    }

    private void Return()
    {
        _travel.Kill();
        if (_captive is { } captive)
        {
            if (_isPull)
                captive.Seize();

            captive.Tie(ToTicks((int)MathF.Ceiling(_duration * HeldMillisecondsPerSecond)));
            if (IsServer)
            {
                RpcCatch(captive.Player.NetId);
                Hurt(captive.Player.SceneObject);
            }

            // The victim's spikes may have ended the attack.
            if (!IsTravelling)
                return;
        }

        if (!_isReturning)
            ShowStep(1);

        _isReturning = true;
        _travel = Tween.Value(ClawPosition, Transform.Position + _direction, _duration, ComeBack).Ease(Ease.InCirc).OnComplete(Finish);
    }

    private void ComeBack(Vector3 position)
    {
        ClawPosition = position;
        if (!_isPull)
            return;

        if (_captive != null)
            _captive.Drag(position);
        else if (IsServer && _thing.Exists())
            _thing.SyncWarp(position);
    }

    private void Hurt(SceneObject target) => HitDelivery.Deliver(target, new HitData(
        NetId, -1, _damage, 0, _direction, _hitPoint, 0, SkillCategory.Special, SkillSubCategory.ClawGrab, IsCritical: false, StatusShootArray: null));

    private void Finish()
    {
        if (!IsTravelling)
            return;

        IsTravelling = false;
        _travel.Kill();
        if (_movement.Exists())
            _movement.UnlockMovement(LockOrigin.ClawGrabBuffer, 0);

        if (_captive is { } captive)
        {
            // Clients may finish later than the server, whose new lock they must not take away.
            if (IsServer)
            {
                captive.Untie();
                captive.Tie(ToTicks(_stun));
            }

            if (_isPull)
                captive.LetGo();
        }

        (_captive, _thing) = (null, null);
        ShowStep(2);
        SceneObject.ReleaseAim();
    }

    /// <param name="step">0 on the way out, 1 on the way back, 2 after the return.</param>
    private void ShowStep(int step)
    {
        if (GameCore.IsClient)
            SceneObject.StartSpecial(new SpecialProperties(Special) { Detail = step });
    }
}
