using System.Numerics;
using Engine.Physics;
using Game.Match.Arena;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Match.Status;
using Game.Match.Visibility;
using Game.Match.Weapons;
using Game.Platform.Geometry;
using Game.Platform.Objects;

namespace Game.Match.Animals;

/// <summary>Special of the panther: it leaps on its prey, cannot be hurt in the air, and becomes invisible after the landing.</summary>
/// <remarks>Server and clients each simulate the leap; only the server deals damage and makes the panther invisible.</remarks>
public sealed partial class HideAndPounceController : GameNetworkBehaviour, IGameFixedUpdateObserver, IInterruptible
{
    [Dependency] private static partial LayerNames LayerNames { get; }
    [Dependency] private partial PhysicsWorld Physics { get; }

    public const string Special = "Jump";

    /// <summary>Factor from the radius in the skill's data to the radius that is hit and shown.</summary>
    private const float RadiusFactor = 1.1f;

    private const float Knockback = 8;

    /// <summary>Factor for the height of the leap that is shown.</summary>
    [Field] private float _jumpHeight = 1;

    /// <summary>Seconds for which the panther is invisible after the landing.</summary>
    [Field] private float _invisibilityDuration = 3;

    private HitController _hits = null!;
    private MovementController _movement = null!;
    private GameInventoryController _inventory = null!;
    private HealthController _health = null!;
    private VisibilityController _visibility = null!;
    private InvisibilityController _invisibility = null!;
    private Vector3 _way;
    private int _damage;
    private int _inputTick;
    private int _ticks;
    private int _step;

    /// <summary>Raised on the server for each player whom the panther hits.</summary>
    public event Action<StatusSystem>? OnHitPlayer;

    public bool IsJumping { get; private set; }

    /// <summary>Place where the panther will land.</summary>
    public Vector3 Target { get; private set; }

    public float Radius { get; private set; }

    /// <summary>Share of the leap that has passed, from 0 to 1.</summary>
    public float Progress => _ticks > 0 ? Math.Clamp(_step / (float)_ticks, 0, 1) : 1;

    private bool IsOwnOrServer => IsServer || IsLocalPlayer;

    /// <param name="direction">Direction of the leap. Its length is the share of the full range, from 0 to 1.</param>
    /// <param name="inputTick">Tick for which the player sent the input.</param>
    /// <param name="skill">Values of the special, such as range, duration and damage.</param>
    public void ExecuteSkill(Vector3 direction, int inputTick, NetworkData skill)
    {
        // Clients of other players may receive the lock before the leap, so the lock counts only on the server and for the panther's own player.
        if (IsJumping || (_movement.IsLocked && IsOwnOrServer))
            return;

        (IsJumping, _step, _inputTick) = (true, 0, inputTick);
        _damage = skill.Get<short>(NetworkDataType.Damage);
        _ticks = ToTicks(skill.Get<short>(NetworkDataType.Duration));
        Radius = skill.Get<float>(NetworkDataType.Radius) * RadiusFactor;
        _way = direction * skill.Get<float>(NetworkDataType.Range);
        if (Physics.Raycast(Transform.Position, _way, out var wall, _way.Length(), LayerMask.Of("Obstacle")))
            _way = (wall.Point - Transform.Position) with { Y = 0 };

        Target = (Transform.Position + _way) with { Y = 0 };
        SceneObject.Layer = LayerNames.Find("Flying");
        SceneObject.Face(direction);
        _movement.LockMovement(LockOrigin.PounceSpecial, -1, int.MaxValue);
        _inventory.LockInventory(LockOrigin.PounceSpecial, -1, int.MaxValue);
        if (IsServer)
        {
            _invisibility.CancelInvisibility();
            _health.SetInvincible(true);
            _movement.AddKnockBackLock();
            _visibility.ForceVisibility(true);
        }

        if (IsClient)
            SceneObject.StartSpecial(new SpecialProperties(Special, Duration: _ticks / (float)GameConstants.TicksPerSecond, Range: _jumpHeight, Position: Target));
    }

    public void FixedUpdateLoop()
    {
        if (!IsJumping)
            return;

        if (_step++ >= _ticks)
        {
            Land();
        }
        else if (IsOwnOrServer)
        {
            var tick = _inputTick + _step;
            _movement.AddUniqueForce(_way.ToVector2() / _ticks, tick, tick, ignoreLock: true);
        }
    }

    void IInterruptible.Interrupt() => ComeDown();

    protected override void AwakeCallback()
    {
        _hits = GetComponent<HitController>()!;
        _movement = GetComponent<MovementController>()!;
        _inventory = GetComponent<GameInventoryController>()!;
        _health = GetComponent<HealthController>()!;
        _visibility = GetComponent<VisibilityController>()!;
        _invisibility = GetComponent<InvisibilityController>()!;
    }

    private static bool IsOutOfReach(SceneObject target) =>
        target.GetComponent<PlayerStatusController>() is { Status: PlayerStatus.UnderWater or PlayerStatus.Flying }
        || target.IsDodging
        || target.IsImmune;

    private void Land()
    {
        ComeDown();
        if (!IsServer)
        {
            ArenaInteractableController.TriggerAround(Target, Radius);
            return;
        }

        Strike();
        _movement.ReturnToGround();

        // The panther may have died of the damage that its prey reflects.
        if (_health.IsDead())
            return;

        var ticks = ToTicksFromSeconds(_invisibilityDuration);
        if (_invisibility.IsInvisible)
            _invisibility.IncreaseDuration(ticks);
        else
            _invisibility.SetupInvisibility(new InvisibilityProperties(Tick, ticks, 0), InvisibilityState.InvisibleFromActiveSkill);
    }

    /// <summary>Ends the flight and everything that went with it, such as the locks.</summary>
    private void ComeDown()
    {
        if (!IsJumping)
            return;

        IsJumping = false;
        SceneObject.ReleaseAim();
        if (SceneObject.Layer == LayerNames.Find("Flying"))
            SceneObject.Layer = LayerNames.Find("Player");

        _inventory.UnlockInventory(LockOrigin.PounceSpecial, 0);
        if (!IsServer)
            return;

        _health.SetInvincible(false);
        _visibility.ForceVisibility(false);
        if (!_movement.Exists())
            return;

        _movement.UnlockMovement(LockOrigin.PounceSpecial, 0);
        _movement.RemoveKnockBackLock();
    }

    private void Strike()
    {
        _hits.SetCollisionMask(GameplayHelper.ObstacleHitMask | GameplayHelper.PlayerDamageMask);
        var count = _hits.CheckHitColliders(Radius, NetId, Tick, 0, reduceHitRadiusOnObstacle: false, Target);
        foreach (var hit in _hits.HittingInfo.AsSpan(0, count))
        {
            var target = hit.HitCollider.SceneObject;
            if (target == SceneObject || IsOutOfReach(target))
                continue;

            if (target.GetComponent<StatusSystem>() is { } statuses)
                OnHitPlayer?.Invoke(statuses);

            HitDelivery.Deliver(target, new HitData(
                NetId, -1, _damage, Knockback, hit.HitDir, hit.HitPoint, 0, SkillCategory.Special, SkillSubCategory.HideAndPounce, IsCritical: false, StatusShootArray: null));
        }
    }
}
