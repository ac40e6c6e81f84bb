/*
 * Runs the trunk as a cycle on the server: standing beside water fills it, the special fires the
 * water, and an empty trunk pulls instead. FixedUpdateLoop advances the cycle by comparing the
 * current tick with stored start and due ticks, while Execute starts a shot or a pull. Fill is the
 * one place where the trunk changes between full and empty, and it swaps the special in the
 * inventory slot along with the elephant's health, weight and visibility. Clients follow through
 * the synced flags and the client calls, which repeat the facing, the aim and the movement lock.
 */
using System.Numerics;
using Engine.Network;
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
using Game.Match.Status;
using Game.Match.Visibility;
using Game.Match.Weapons;
using Game.Platform.Geometry;
using Game.Platform.Objects;

namespace Game.Match.Animals;

/// <summary>The elephant's special depends on its trunk. An empty trunk pulls enemies closer, a full one fires water.</summary>
/// <remarks>The trunk fills while the elephant stands still beside water. A full elephant has more health, is slower and is easier to see.</remarks>
public sealed partial class WaterGunController : GameNetworkBehaviour, IGameFixedUpdateObserver, IShootable, IAimWeapon, IDynamicSkill, ICancellableSkill, IHealth
{
    [Dependency] private static partial GameCore Core { get; }

    private const float TrunkLength = 2;
    private const float DrinkingTolerance = 0.1f;

    /// <summary>Share of the filling that is not shown, so that an elephant that only walks past water does not seem to drink.</summary>
    private const float HiddenFillingShare = 0.1f;

    /// <summary>Distance from the trunk at which a pulled player stops, in world units.</summary>
    private const float PullStopDistance = 1.2f;

    private const float SecondsToLookUpAfterPull = 0.5f;
    private const float SecondsToLookUpAfterShot = 0.35f;

    /// <summary>Seconds of cooldown for each second that the pull lasted.</summary>
    private const int CooldownPerPullSecond = 2;

    [Field] private float _waterFillTime = 2;
    [Field] private int _buffHpAmount = 1000;
    [Field] private float _passiveCooldown = 2;

    /// <summary>Colour of the bar while the trunk fills. The cooldown uses the normal colour.</summary>
    [Field] private Color _fillColor = new(0.3f, 0.85f, 1);

    [Field] private int _buffReducedGroundSpeedTier = -6;
    [Field] private int _waterGunDamage = 420;
    [Field] private float _waterGunKnockback = 3;
    [Field] private float _silenceDuration = 2;
    [Field] private int _slowTier = -14;

    /// <summary>Flight time of the water over the full range, in seconds.</summary>
    [Field] private float _travelSpeed = 0.7f;

    /// <summary>Seconds to pull a player over the full range.</summary>
    [Field] private float _airGunTravelTime = 1;

    [Field] private float _airGunDuration = 3;

    /// <summary>Minimum duration of the pull before it can be cancelled, as a share.</summary>
    [Field] private float _airGunDurationCancelPercentage = 0.3f;

    [Field] private SkillObject _airPull = null!;
    [Field] private SkillObject _waterGun = null!;
    [Field] private StatusBehaviour _slowDown = null!;

    private PlayerController _player = null!;
    private HealthController _health = null!;
    private GameInventoryController _inventory = null!;
    private MovementController? _movement;
    private HitController _hits = null!;
    private StatusSystem _statuses = null!;
    /// <summary>
    /// Slow status that the elephant itself carries while full. It is kept so that Fill can remove
    /// it.
    /// </summary>
    private IStatusBehaviourInstance? _weight;
    private Vector3 _drinkPosition;
    private Vector3 _splashPlace;
    private float _splashRadius;
    private Vector3 _pullDirection;
    /// <summary>
    /// Tick in which the current filling began, or -1 while none is under way.
    /// </summary>
    private int _drinkTick = -1;
    /// <summary>
    /// Tick in which the fired water is due to land, or -1 while none is in the air.
    /// </summary>
    private int _splashTick = -1;
    private int _pullTick;
    private int _dryUntilTick;
    private bool _isAiming;

    /// <summary>True while the elephant pulls.</summary>
    [Sync] public partial bool AirGunStarted { get; private set; }

    [Sync] public partial bool IsDrinking { get; private set; }

    /// <summary>True while the trunk is full of water.</summary>
    [Sync] public partial bool IsFull { get; private set; }

    private Vector3 TrunkPoint => Transform.Position + Transform.Forward * TrunkLength;

    /// <summary>
    /// Values of the special that is in the slot now. They change with Fill, so anything needed
    /// from the water special must be read before the trunk is emptied.
    /// </summary>
    private NetworkData Data => _inventory.GetSkillInSlot(InventorySlotType.Special)!.SkillData;

    /// <summary>
    /// Filling stops first, whichever special follows, so an aimed pull beside water costs the
    /// progress made so far. A call during a running pull starts nothing new.
    /// </summary>
    public void Execute(Vector2 direction)
    {
        if (!ServerOnly() || !_movement.Exists())
            return;

        _isAiming = false;
        StopDrinking();
        if (IsFull)
            Shoot(direction);
        else if (!AirGunStarted)
            StartPull(direction);
    }

    public bool InUse() => AirGunStarted;

    public void FixedUpdateLoop()
    {
        if (!IsServer)
            return;

        if (_health.IsDead())
        {
            // Water still in the air is dropped when the elephant dies, so it no longer lands.
            _splashTick = -1;
            Interrupt();
            return;
        }

        // The water lands in the first tick after the due one: due in tick 100, it hits in tick
        // 101. This comes before the pull, so a pull begun while the water flies does not delay
        // it.
        if (_splashTick >= 0 && Tick > _splashTick)
            Splash();

        // Pulling and filling exclude each other. In a tick where neither applies, StopDrinking
        // discards a filling that was interrupted.
        if (AirGunStarted)
            Pull();
        else if (CanDrink())
            Drink();
        else
            StopDrinking();
    }

    /// <summary>A shot ends the pull.</summary>
    public void OnPlayerShot(SkillCategory category, SkillSubCategory subCategory, short damage, int projectileId) => Interrupt();

    /// <summary>While the special is aimed, the trunk must not change its state.</summary>
    public void UpdateAimRotation(SkillProfile skillProfile, Vector2 dir, bool isCancelling) => _isAiming = !isCancelling && skillProfile.Category == SkillCategory.Special;

    public void StopAimRotation() => _isAiming = false;

    public void StopAimRotationImmediately() => _isAiming = false;

    public void HideGenericAim(SkillProfile skillProfile) => _isAiming = false;

    public void DraggedAimToCenter(SkillProfile skillProfile) => _isAiming = false;

    /// <summary>
    /// With the default values a pull can be cancelled after 0.3 of 3 seconds, that is 0.9 seconds.
    /// </summary>
    public bool CanCancel() => AirGunStarted && Tick - _pullTick >= _airGunDurationCancelPercentage * ToTicksFromSeconds(_airGunDuration);

    public void Cancel() => Interrupt();

    /// <summary>A revived elephant has its initial health but is still full of water, so the bonus is added again.</summary>
    void IHealth.OnRevive()
    {
        if (IsServer && IsFull)
            _health.IncreaseMaxHealth(_buffHpAmount, ChangeHealthOrigin.Unknown);
    }

    protected override void AwakeCallback()
    {
        _player = GetComponent<PlayerController>()!;
        _health = GetComponent<HealthController>()!;
        _inventory = GetComponent<GameInventoryController>()!;
        _movement = GetComponent<MovementController>();
        _hits = GetComponent<HitController>()!;
        _statuses = GetComponent<StatusSystem>()!;
    }

    [ClientCall(LastsUntil = nameof(RpcStopPull))] private partial void RpcStartPull(Vector2 direction);

    [ClientCall] private partial void RpcStopPull();

    [ClientCall] private partial void RpcShoot(Vector2 direction, Vector3 target, float seconds, float radius);

    [ClientCall] private partial void RpcSoak(uint target, SkillSubCategory special);

    /// <summary>
    /// The server has already done this in StartPull, so just the other machines hold the aim here.
    /// The special is announced on both.
    /// </summary>
    private void OnRpcStartPull(Vector2 direction)
    {
        if (!IsServer)
            Hold(direction);

        SceneObject.StartSpecial(new SpecialProperties(nameof(SkillSubCategory.AirPull)) { MoveDir = direction });
    }

    private void OnRpcStopPull()
    {
        if (!IsServer)
            Release();

        SceneObject.StopSpecial(new SpecialProperties(nameof(SkillSubCategory.AirPull)));
    }

    private void OnRpcShoot(Vector2 direction, Vector3 target, float seconds, float radius)
    {
        if (!IsServer)
            FaceShot(direction);

        SceneObject.StartSpecial(new SpecialProperties(nameof(SkillSubCategory.WaterGun), Duration: seconds, Radius: radius, Position: target) { MoveDir = direction });
    }

    /// <summary>
    /// The target may not exist on this client, in which case there is nothing to interrupt.
    /// </summary>
    private void OnRpcSoak(uint target, SkillSubCategory special)
    {
        var soaked = GameNetworkHelper.GetObjectFromNetIdValue(target);
        if (!IsServer && soaked.Exists())
            Disturb(soaked, special);
    }

    /// <summary>
    /// Water in the air and the pause after a shot both delay a new filling. A movement lock alone
    /// does not prevent it, but together with locked weapons it does. The place is compared with
    /// the one where the filling began, so slow drifting adds up: beyond 0.1 units the filling is
    /// dropped and starts from zero at the new place.
    /// </summary>
    private bool CanDrink() =>
        !IsFull && !_isAiming && _splashTick < 0 && Tick >= _dryUntilTick
        && _movement is { IsUnderWater: false } && !(_movement.IsLocked && _inventory.AreWeaponSkillsLocked(Tick))
        && GameCore.MatchReferee is { State: MatchState.Running }
        && (_drinkTick < 0 || Vector3.Distance(_drinkPosition, Transform.Position) <= DrinkingTolerance)
        && Core.BiomeManager.GetBiome(TrunkPoint).Type.IsWater();

    /// <summary>
    /// Called once in each tick in which filling is possible. With two seconds to fill, the first
    /// call stores tick and place, the bar and the drinking state appear after 0.2 seconds, and the
    /// trunk is full after 2. The bar therefore runs for the remaining 1.8 seconds.
    /// </summary>
    private void Drink()
    {
        var ticks = ToTicksFromSeconds(_waterFillTime);
        if (_drinkTick < 0)
        {
            (_drinkTick, _drinkPosition) = (Tick, Transform.Position);
        }
        else if (Tick >= _drinkTick + ticks)
        {
            // Clears the start tick as well, so that the next filling after a shot does not count
            // from this one.
            StopDrinking();
            Fill(true);
        }
        else if (!IsDrinking && Tick >= _drinkTick + HiddenFillingShare * ticks)
        {
            IsDrinking = true;
            _player.ServerNotifyStartCooldownBar((1 - HiddenFillingShare) * _waterFillTime, isFilling: true, _fillColor);
        }
    }

    private void StopDrinking()
    {
        _drinkTick = -1;
        // This method runs in many ticks without any drinking. Without the early return, each of
        // them would clear the bar, including the one that Shoot starts for the cooldown.
        if (!IsDrinking)
            return;

        IsDrinking = false;
        _player.ServerNotifyStartCooldownBar(0);
    }

    /// <summary>
    /// Must be called just when the state really changes, because it has no check of its own: a
    /// second call with true would add the bonus health and the knockback lock again. CanDrink
    /// requires an empty trunk and Execute a full one, which keeps the calls alternating.
    /// </summary>
    private void Fill(bool isFull)
    {
        IsFull = isFull;
        var special = (isFull ? _waterGun : _airPull).GetSkillProfile(SkillRarity.None)!;
        _inventory.AddSkillInSlot(InventorySlotType.Special, special);
        // WaterAuraPrimalInstinct learns here, from the subcategory of the new special, whether to
        // spread its puddles.
        foreach (var observer in SceneObject.Each<IActiveSkillProgress>())
            observer.SkillStarted(SceneObject, special, null);

        if (_movement.Exists() && isFull)
            _movement.AddKnockBackLock();
        else if (_movement.Exists())
            _movement.RemoveKnockBackLock();

        _weight?.Remove();
        _weight = isFull ? _statuses.Add(_slowDown, null, NetId, new Dictionary<string, float> { [StatusAttributes.Value] = _buffReducedGroundSpeedTier }, Effects.EffectType.None) : null;
        _health.IncreaseMaxHealth(isFull ? _buffHpAmount : -_buffHpAmount, ChangeHealthOrigin.Unknown);
        GetComponent<VisibilityController>()!.ForceVisibility(isFull);
    }

    private void Shoot(Vector2 direction)
    {
        // The length of the direction is the share of the range that was aimed for. Half a push
        // lands at half the range after 0.35 of the 0.7 seconds, so the water flies at the same
        // speed over short and long distances. A longer vector does not lengthen the flight time.
        var push = MathF.Min(direction.Length(), 1);
        var seconds = push * _travelSpeed;
        var radius = Data.Get<float>(NetworkDataType.Radius);
        _splashPlace = Transform.Position + direction.ToVector3() * Data.Get<float>(NetworkDataType.Range);
        _splashTick = Tick + ToTicksFromSeconds(seconds);
        // The pause counts from the shot and not from the landing.
        _dryUntilTick = Tick + ToTicksFromSeconds(_passiveCooldown);
        FaceShot(direction);
        RpcShoot(direction, _splashPlace, seconds, radius);
        _splashRadius = radius;
        // Comes after the range and radius have been read, because it replaces the water special
        // in the slot with the pull.
        Fill(false);
        _player.ServerNotifyStartCooldownBar(_passiveCooldown);
    }

    private void Splash()
    {
        // Cleared before the hits are handled, so the water lands once. It also lets CanDrink
        // allow a new filling.
        _splashTick = -1;
        _hits.SetCollisionMask(GameplayHelper.PlayerDamageMask | GameplayHelper.ObstacleHitMask);
        // The circle lies around the stored landing place, wherever the elephant has moved since
        // the shot.
        var count = _hits.CheckHitColliders(_splashRadius, NetId, Tick, rayCastLayer: 0, reduceHitRadiusOnObstacle: false, _splashPlace);
        foreach (var hit in _hits.HittingInfo.AsSpan(0, count))
        {
            var target = hit.HitCollider.SceneObject;
            if (target.GetComponent<PlayerStatusController>() is not { Status: PlayerStatus.Flying })
                Soak(target, hit);
        }
    }

    private void Soak(SceneObject target, HitInfo hit)
    {
        HitDelivery.Deliver(target, new HitData(
            NetId, -1, _waterGunDamage, _waterGunKnockback, hit.HitDir, hit.HitPoint, 0, SkillCategory.Special, SkillSubCategory.WaterGun, false, []));

        // The water interrupts the same actions of the target that a shot of their own would end.
        var special = _inventory.GetSkillInSlot(InventorySlotType.Special)!.SubCategory;
        Disturb(target, special);
        if (target.GetComponent<NetworkIdentity>() is { } identity)
            RpcSoak(identity.NetId, special);

        // The damage above reaches obstacles too, but the weapon lock and the slow status are for
        // players. Someone who is invincible, or whom this hit has just killed, gets neither.
        if (!target.GetComponent<PlayerController>().Exists() || target.GetComponent<HealthController>() is not { Invincible: false } health || health.IsDead())
            return;

        var ticks = ToTicksFromSeconds(_silenceDuration);
        target.GetComponent<GameInventoryController>()?.LockInventory(LockOrigin.WideRangeSpecial, ticks, int.MaxValue);
        target.GetComponent<StatusSystem>()?.Add(
            _slowDown, ticks, NetId, new Dictionary<string, float> { [StatusAttributes.Value] = _slowTier }, Effects.EffectType.WaterGun);
    }

    /// <summary>
    /// Calls the target's own observers as if it had fired. For another elephant this reaches
    /// OnPlayerShot, which ends its pull on the server.
    /// </summary>
    private static void Disturb(SceneObject target, SkillSubCategory special)
    {
        foreach (var observer in target.GetComponents<IShootable>())
            observer.OnPlayerShot(SkillCategory.Special, special, 0, 0);
    }

    private void StartPull(Vector2 direction)
    {
        _pullTick = Tick;
        // An almost empty direction cannot be normalized, so the elephant then pulls straight
        // ahead. The unit length means that the pull covers the full range, however far the player
        // dragged the aim.
        _pullDirection = direction.Length() > 1e-5f ? Vector3.Normalize(direction.ToVector3()) : Transform.Forward;
        AirGunStarted = true;
        Hold(direction);
        RpcStartPull(direction);
    }

    private void Pull()
    {
        // The pull ends when its time is up, when a stun locks the special, or when the elephant
        // has no movement controller left.
        if (Tick - _pullTick >= ToTicksFromSeconds(_airGunDuration) || _inventory.IsLockedStunOnTick(InventorySlotType.Special) || !_movement.Exists())
        {
            StopPull();
            return;
        }

        var range = Data.Get<float>(NetworkDataType.Range);
        var trunk = TrunkPoint;
        _hits.SetCollisionMask(GameplayHelper.PlayerDamageMask);
        // The two points lie at a quarter and three quarters of the range from the trunk, for
        // example 2 and 6 units for a range of 8. They follow the elephant's position, while the
        // direction stays as it was at the start.
        var count = _hits.CheckHitColliders(
            Data.Get<float>(NetworkDataType.Radius), NetId, Tick, rayCastLayer: 0, reduceHitRadiusOnObstacle: false, trunk + _pullDirection * (0.75f * range), trunk + _pullDirection * (0.25f * range));
        foreach (var hit in _hits.HittingInfo.AsSpan(0, count))
            Draw(hit.HitCollider.SceneObject, trunk);
    }

    /// <summary>Pulls a player closer. The player's own movement is added, so they can resist.</summary>
    private void Draw(SceneObject target, Vector3 trunk)
    {
        // Height is ignored, so the pull stays level. A player 5 units from the trunk glides 3.8
        // units and stops 1.2 units before it.
        var way = (trunk - target.Transform.Position) with { Y = 0 };
        // Draw runs in every tick of the pull, so a player who is already gliding is left alone
        // until that glide ends. The distance test also keeps players who are close enough from
        // being pushed back and avoids normalizing a zero vector.
        if (way.Length() > PullStopDistance
            && target.GetComponent<PlayerController>().Exists()
            && target.GetComponent<MovementController>() is { IsGliding: false } movement
            && target.GetComponent<PlayerStatusController>() is not { Status: PlayerStatus.Flying }
            && target.GetComponent<VisibilityController>()?.HasType(VisibilityType.Barrel) != true)
            movement.SyncGlide(way - PullStopDistance * Vector3.Normalize(way), ToTicksFromSeconds(_airGunTravelTime));
    }

    private void StopPull()
    {
        AirGunStarted = false;
        Release();
        RpcStopPull();
        // A full pull of 3 seconds costs 6 seconds. One shorter than half a second still costs a
        // whole second. The reported latency is added on top.
        var used = Math.Max(CooldownPerPullSecond * (Tick - _pullTick), GameConstants.TicksPerSecond);
        var latency = GetComponent<PlayerLatencyController>() is { } reported ? reported.TicksLatency : 0;
        _inventory.SetSpecialReady(Tick + used + latency);
    }

    /// <summary>
    /// Stays in force until Release, which must unlock with the same origin. The server pairs them
    /// in StartPull and StopPull, other machines in the two matching client calls.
    /// </summary>
    private void Hold(Vector2 direction)
    {
        SceneObject.Face(direction.ToVector3());
        SceneObject.HoldAim();
        if (_movement.Exists())
            _movement.LockMovement(LockOrigin.WaterGunSpecial, -1, int.MaxValue);
    }

    /// <summary>
    /// Movement returns at once, while the aim is held for another half second.
    /// </summary>
    private void Release()
    {
        StartRoutine(ReleaseAim(SecondsToLookUpAfterPull));
        if (_movement.Exists())
            _movement.UnlockMovement(LockOrigin.WaterGunSpecial, 0);
    }

    private void FaceShot(Vector2 direction)
    {
        SceneObject.Face(direction.ToVector3());
        SceneObject.HoldAim();
        StartRoutine(ReleaseAim(SecondsToLookUpAfterShot));
    }

    private IEnumerable<Wait> ReleaseAim(float seconds)
    {
        yield return Wait.Seconds(seconds);
        SceneObject.ReleaseAim();
    }

    /// <summary>
    /// Shared ending for death, a shot and a cancelled pull. It leaves a full trunk full and does
    /// not touch water that is already in the air, but an unfinished filling starts again from
    /// zero.
    /// </summary>
    private void Interrupt()
    {
        if (!IsServer)
            return;

        if (AirGunStarted)
            StopPull();

        _isAiming = false;
        StopDrinking();
    }
}
