/*
 * Runs the lion's roar by ticks. StartRoar records the direction and end tick and locks the
 * inventory; FixedUpdateLoop calls EndRoar once the end tick is reached, and on the server that
 * applies damage and stun. Silence is the other way out, without victims. Both clear _isActive, so
 * a roar ends in just one of these ways. Clients show it through StartSpecial and StopSpecial on
 * the scene object, and those that did not call StartRoar keep time from StartSpecialAnimation.
 */
using System.Numerics;
using Engine.Network;
using Engine.Physics;
using Game.Match.Health;
using Game.Match.Instincts;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Match.Status;
using Game.Match.Visibility;

namespace Game.Match.Animals;

/// <summary>Special of the lion: it draws breath, and then its roar hurts and stuns all enemies in a sector ahead.</summary>
public sealed partial class RoarGunController : GameNetworkBehaviour, IGameFixedUpdateObserver, IInterruptible
{
    [Dependency] private static partial GameCore Core { get; }
    [Dependency] private partial PhysicsWorld Physics { get; }

    private const string Special = "RoarGun";
    private const string DeafTag = "IgnoreLogic";
    private const int MostVictims = 20;
    private const int VisibleTicks = 40;

    /// <summary>Players with this status are not affected by the roar.</summary>
    [Field] private StatusBehaviour? _statusImmunity;

    /// <summary>
    /// Reused for each roar; its size caps the victims at 20.
    /// </summary>
    private readonly Collider[] _reached = new Collider[MostVictims];
    private GameInventoryController _inventory = null!;
    private MovementController _movement = null!;
    private VisibilityController? _visibility;
    private PlayerLatencyController? _latency;
    /// <summary>
    /// Fetched once, but asked at each read whether it is enabled, so an instinct that wakes later
    /// still takes effect.
    /// </summary>
    private IRoarModifier? _modifier;
    private Vector2 _direction;
    private int _endTick;
    private bool _isActive;

    /// <summary>Raised when the roar has ended and its victims are stunned.</summary>
    public event Action? OnRoarEnd;

    [Sync] private partial bool HasPrimal { get; set; }

    public bool IsUsing => Tick < _endTick;

    /// <summary>
    /// While the modifier is enabled it replaces both range and angle; otherwise they come from the
    /// skill in the special slot, which must then be filled.
    /// </summary>
    public float Range => IsModified ? _modifier!.GetModifiedRange() : Data.Get<float>(NetworkDataType.Range);

    public short Angle => IsModified ? _modifier!.GetModifiedAngle() : Data.Get<short>(NetworkDataType.Angle);

    private bool IsModified => _modifier.Exists() && _modifier.IsComponentEnabled();

    private NetworkData Data => _inventory.GetSkillInSlot(InventorySlotType.Special)!.SkillData;

    private static int Walls => GameplayHelper.ObstaclesProjectileHitMask;

    /// <param name="ticksDuration">Ticks for which the lion draws breath before it roars.</param>
    /// <param name="direction">Direction of the roar.</param>
    public void StartRoar(int ticksDuration, Vector2 direction)
    {
        // A second call during a roar must not move its end tick or direction.
        if (_isActive)
            return;

        (_isActive, _direction, _endTick) = (true, direction, Tick + ticksDuration);
        _inventory.LockInventory(LockOrigin.RoarGunSpecial, ticksDuration, int.MaxValue);
        if (!IsServer)
            return;

        HasPrimal = PrimalInstinct.IsAwake(SceneObject);
        _movement.LockMovement(LockOrigin.RoarGunSpecial, ticksDuration, int.MaxValue);
        if (_visibility.Exists())
            _visibility.RefreshAction(VisibleTicks);
    }

    /// <summary>On clients, shows the lion drawing breath.</summary>
    public void StartSpecialAnimation(float durationInSeconds, Vector2 direction)
    {
        // Clients of other players do not simulate the roar, but still need to know when it ends.
        if (!_isActive)
            (_isActive, _endTick) = (true, Tick + ToTicksFromSeconds(durationInSeconds));

        // Carries the sector, so that RoarAnimationRendererController can draw it without asking
        // this class.
        SceneObject.StartSpecial(new SpecialProperties(Special, Duration: durationInSeconds, Angle: Angle, Range: Range, IsPrimal: HasPrimal) { MoveDir = direction });
    }

    public void FixedUpdateLoop()
    {
        // A roar begun at tick 100 with 15 ticks of breath ends at tick 115.
        if (_isActive && Tick >= _endTick)
            EndRoar();
    }

    void IInterruptible.Interrupt() => Silence();

    protected override void StartCallback()
    {
        _inventory = GetComponent<GameInventoryController>()!;
        _movement = GetComponent<MovementController>()!;
        _visibility = GetComponent<VisibilityController>();
        _latency = GetComponent<PlayerLatencyController>();
        _modifier = GetComponent<IRoarModifier>();
    }

    [ClientCall] private partial void RpcStopSpecialAnimation();

    private void OnRpcStopSpecialAnimation()
    {
        // A host is server and client at once and has run Silence before it sent this call.
        if (!IsServer)
            Silence();
    }

    /// <summary>Cancels a roar that has not begun yet, for example because the lion was knocked down.</summary>
    private void Silence()
    {
        if (!_isActive)
            return;

        // Cleared first, so that a repeated interruption returns above and FixedUpdateLoop cannot
        // end the same roar.
        _isActive = false;
        // The lock was set for the full breath and must be lifted early.
        _inventory.UnlockInventory(LockOrigin.RoarGunSpecial, 0);
        if (GameCore.IsClient)
            SceneObject.StopSpecial(new SpecialProperties(Special));
        if (IsServer)
            RpcStopSpecialAnimation();
    }

    private void EndRoar()
    {
        _isActive = false;
        if (GameCore.IsClient)
            SceneObject.StopSpecial(new SpecialProperties(Special, Duration: 0, Angle: Angle, Range: Range, IsPrimal: HasPrimal));

        if (IsServer)
            ApplyStun();

        // Comes after the stun, so listeners on the server find the victims already dealt with. It
        // is raised on clients as well, where no stun is applied.
        OnRoarEnd?.Invoke();
    }

    private void ApplyStun()
    {
        // Looks back by the player's delay: at tick 100 with LerpTicks 6, the search is for tick
        // 94.
        var tick = Tick - (_latency.Exists() ? _latency.LerpTicks : 0);
        var count = GameplayHelper.PlayersInAngle(SceneObject, _direction, Range, Angle, tick, GameplayHelper.PlayerDamageMask, _reached);
        var damage = Data.Get<short>(NetworkDataType.Damage);
        var ticks = (int)(Data.Get<float>(NetworkDataType.Stun) * GameConstants.TicksPerSecond);
        foreach (var victim in _reached.AsSpan(0, count))
        {
            if (!Hears(victim) || victim.GetComponent<HealthController>() is not { } health)
                continue;

            health.TakeDamage(damage, SceneObject, ChangeHealthOrigin.DamageRoarGun, bypassInvincibility: false, isCritical: false);
            // Checked after the damage, since it may have killed the victim. The invincible are
            // not stunned either.
            if (!health.IsDead() && !health.Invincible)
                Stun(victim.SceneObject, ticks);
        }

        // Drops the references, so that colliders of removed players are not kept alive until the
        // next roar.
        Array.Clear(_reached);
    }

    private bool Hears(Collider victim)
    {
        // Without a status system a player cannot be immune, and without a player status it does
        // not count as jumping. The test for walls comes last, so it runs only for those still in
        // question.
        if (victim.SceneObject.Tag == DeafTag
            || (_statusImmunity.Exists() && victim.GetComponent<StatusSystem>() is { } statuses && statuses.HasBehaviourActive(_statusImmunity.BehaviourKey))
            || victim.GetComponent<PlayerController>() is not { } player
            || Core.RefereeHolder.IsSameTeam(player.NetId, NetId, strongOnly: false)
            || victim.GetComponent<PlayerStatusController>() is { IsJumping: true })
            return false;

        return !GameplayHelper.IsBetween(Walls, SceneObject, victim.SceneObject);
    }

    private static void Stun(SceneObject victim, int ticks)
    {
        if (victim.GetComponent<GameInventoryController>() is { } inventory)
            inventory.LockInventory(LockOrigin.Stun, ticks, int.MaxValue);
        if (victim.GetComponent<MovementController>() is { } movement)
            movement.LockMovement(LockOrigin.Stun, ticks, int.MaxValue);
    }
}
