using Engine.Network;
using Game.Match.Arena;
using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Items;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Match.Visibility;
using Game.Platform.Objects;

namespace Game.Match.Animals;

/// <summary>The eagle's special: it takes off, flies over everything and lands on its enemies.</summary>
/// <remarks>
/// Server and clients derive all steps from the tick of the start. Only the server does damage, locks controls and changes the speed.
/// </remarks>
public sealed partial class FlyDiveController : GameNetworkBehaviour, IGameFixedUpdateObserver, IInterruptible
{
    [Dependency] private static partial LayerNames LayerNames { get; }

    private const string Special = "FlyDive";
    private const int NotSet = -1;
    private const int MostSpeedChanges = 6;

    /// <summary>Physics layer of the eagle during the flight.</summary>
    [Field] private string _flyingLayer = "Flying";

    [Field] private float _leftSecondsToStartEndSpecial = 0.5f;
    [Field] private float _chargeDelaySeconds = 0.4f;

    /// <summary>Share of the additional speed over the flight.</summary>
    [Field] private AnimationCurve _additionalSpeedCurve = null!;

    /// <summary>Seconds after the landing until the eagle can act again.</summary>
    [Field] private float _posSpecialLockSeconds = 0.25f;

    /// <summary>Distance within which the flying eagle sees into bushes, in world units.</summary>
    [Field] private float _specialBushRadius = 11;

    private HitController _hits = null!;
    private GameInventoryController _inventory = null!;
    private HealthController _health = null!;
    private MovementController _movement = null!;
    private BiomeController? _biome;
    private VisibilityController _visibility = null!;
    private SpeedShare _speed;
    private int _speedChanges;

    public event Action<FlyDiveState>? OnActionCallback;

    [Sync] private partial int StartTick { get; set; } = NotSet;

    public FlyDiveState State { get; private set; }

    /// <summary>True from the start until the eagle can act again.</summary>
    public bool IsPlaying => StartTick > 0 && Tick >= StartTick && Tick <= FinishTick + ToTicksFromSeconds(_posSpecialLockSeconds);

    public FlyDiveProperties Properties => FlyDiveProperties.Of(_inventory.GetSkillInSlot(InventorySlotType.Special)!.SkillData);

    private int FinishTick => StartTick + Properties.DurationTicks;

    /// <param name="inputTick">Tick for which the player sent the input.</param>
    public void Play(int inputTick)
    {
        if (IsPlaying)
        {
            Log.Error($"[{nameof(FlyDiveController)}] {{{nameof(Play)}}} Skill is already playing");
            return;
        }

        (StartTick, State, _speedChanges) = (inputTick, FlyDiveState.None, 0);
    }

    public void FixedUpdateLoop()
    {
        if (!IsPlaying && State == FlyDiveState.None)
            return;

        if (!_movement.Exists() || _health.IsDead() || _movement.IsLockedStunOnTick(Tick))
            BreakOff();
        else
            Advance();
    }

    void IInterruptible.Interrupt()
    {
        if (IsPlaying || State != FlyDiveState.None)
            BreakOff();
    }

    protected override void AwakeCallback()
    {
        _hits = GetComponent<HitController>()!;
        _inventory = GetComponent<GameInventoryController>()!;
        _health = GetComponent<HealthController>()!;
        _movement = GetComponent<MovementController>()!;
        _biome = GetComponent<BiomeController>();
        _visibility = GetComponent<VisibilityController>()!;
    }

    [ClientCall] private partial void RpcOnLanding();

    [ClientCall] private partial void RpcOnFlyDiveHit();

    private void OnRpcOnLanding()
    {
        StartEffect(EffectType.FlyDiveLanding);
        ArenaInteractableController.TriggerAround(Transform.Position, Properties.Radius);
    }

    private void OnRpcOnFlyDiveHit() => StartEffect(EffectType.FlyDiveEagleHit);

    /// <summary>Runs all steps that are due. A client that sees the eagle only during the flight runs several at once.</summary>
    private void Advance()
    {
        var dive = Properties;
        var end = StartTick + dive.DurationTicks;
        if (State == FlyDiveState.None && Tick >= StartTick)
            Begin(dive, end - Tick);
        if (State == FlyDiveState.Charging && Tick >= StartTick + ToTicksFromSeconds(_chargeDelaySeconds))
            TakeOff();
        if (State == FlyDiveState.Flying && Tick >= end - ToTicksFromSeconds(_leftSecondsToStartEndSpecial))
            ComeDown();
        if (State == FlyDiveState.StartFinishSpecial && Tick >= end - 2 * GameConstants.InputDelay)
        {
            LockMovement();
            State = FlyDiveState.StartLockMovement;
        }

        if (State == FlyDiveState.StartLockMovement && Tick >= end)
            Land(dive);
        if (State == FlyDiveState.FinishSpecial && Tick >= end + ToTicksFromSeconds(_posSpecialLockSeconds))
            End(FlyDiveState.PosSpecial);

        UpdateSpeed(dive);
    }

    private void Begin(in FlyDiveProperties dive, int ticksLeft)
    {
        _inventory.LockInventory(LockOrigin.FlyDiveSpecial, -1, int.MaxValue);
        LockMovement();
        RefreshAction();

        // During the flight only bushes matter, because the eagle sees into them.
        if (_biome.Exists())
        {
            _biome.EnableBiomeAllowList(BiomeType.BushDefault, BiomeType.BushSavannah, BiomeType.BushJungle, BiomeType.BushSnow);
            if (!_biome.CurrentBiome.IsBush())
                _biome.ForceCallExitCurrentBiome();
        }

        DashOutOfBushes(false);
        SceneObject.StartSpecial(new SpecialProperties(
            Special, Duration: (ticksLeft * 1000 + 19) / GameConstants.TicksPerSecond / 1000f, TravelTime: dive.DurationTicks / (float)GameConstants.TicksPerSecond));
        Announce(FlyDiveState.Charging);
    }

    private void TakeOff()
    {
        SceneObject.Layer = LayerNames.Find(_flyingLayer);
        UnlockMovement(0);
        foreach (var flying in SceneObject.Each<IFly>())
            flying.OnStartFly();

        _visibility.InsertOrUpdateRadiusOfType(VisibilityType.EagleSpecial, _specialBushRadius);
        _visibility.UpdateActualVisibilityRadius(VisibilityType.EagleSpecial, _visibility.GetCurrentVisibilityRadius(VisibilityType.Grass));
        Announce(FlyDiveState.Flying);
    }

    private void ComeDown()
    {
        RefreshAction();
        NarrowSight();
        Announce(FlyDiveState.StartFinishSpecial);
    }

    private void Land(in FlyDiveProperties dive)
    {
        SceneObject.Layer = LayerNames.Find("Player");
        if (IsServer)
        {
            RpcOnLanding();
            Strike(dive);
            _movement.ReturnToGround();
            RefreshAction();
        }

        Fold(isForced: false);
        Announce(FlyDiveState.FinishSpecial);
    }

    private void Strike(in FlyDiveProperties dive)
    {
        _hits.SetCollisionMask(GameplayHelper.ObstacleHitMask | GameplayHelper.PlayerDamageMask);
        var count = _hits.CheckHitColliders(dive.Radius, NetId, Tick, 0, reduceHitRadiusOnObstacle: false);
        var hasHitPlayer = false;
        foreach (var hit in _hits.HittingInfo.AsSpan(0, count))
        {
            var target = hit.HitCollider.SceneObject;
            if (target == SceneObject)
                continue;

            HitDelivery.Deliver(target, new HitData(
                NetId, -1, dive.Damage, dive.Knockback, hit.HitDir, hit.HitPoint, 0, SkillCategory.Special, SkillSubCategory.FlyDive, IsCritical: false, StatusShootArray: null));
            hasHitPlayer |= target.GetComponent<PlayerController>().Exists();
        }

        if (hasHitPlayer)
            RpcOnFlyDiveHit();
    }

    /// <summary>Ends the flight without a landing attack, because the eagle was stunned or died.</summary>
    private void BreakOff()
    {
        var hasDied = _health.IsDead();
        SceneObject.Layer = LayerNames.Find(hasDied ? "Default" : "Player");
        Fold(isForced: true);

        // Also after a knock-down, as friends could not reach an eagle that lies in a rock.
        if (IsServer && _movement.Exists())
            _movement.ReturnToGround();

        End(FlyDiveState.ForceFinishSpecial);
    }

    /// <summary>Reverts all changes that the flight made to the eagle.</summary>
    private void Fold(bool isForced)
    {
        if (IsServer)
            _speed.Set(_movement, 0);

        _inventory.UnlockInventory(LockOrigin.FlyDiveSpecial, 0);
        if (_biome.Exists())
        {
            _biome.DisableBiomeAllowList();
            _biome.ForceUpdate();
        }

        DashOutOfBushes(true);
        SceneObject.StopSpecial(new SpecialProperties(Special) { Detail = isForced ? 1 : 0 });
        foreach (var flying in SceneObject.Each<IFly>())
            flying.OnEndFly();
    }

    private void End(FlyDiveState announced)
    {
        UnlockMovement(Tick + GameConstants.InputDelay);
        NarrowSight();
        StartTick = NotSet;
        State = FlyDiveState.None;
        OnActionCallback?.Invoke(announced);
    }

    private void UpdateSpeed(in FlyDiveProperties dive)
    {
        if (!IsServer || State is FlyDiveState.None or FlyDiveState.FinishSpecial)
            return;

        var progress = Math.Clamp((Tick - StartTick) / (float)dive.DurationTicks, 0, 1);
        if (_speed.Set(_movement, dive.Speed * _additionalSpeedCurve.Evaluate(progress)) && _speedChanges++ >= MostSpeedChanges)
            Log.Error("The movement speed changed too many times, it may cause bad network performance");
    }

    private void Announce(FlyDiveState state)
    {
        State = state;
        OnActionCallback?.Invoke(state);
    }

    /// <summary>Enables or disables the speed bonus for leaving bushes, which must not apply to an eagle above them.</summary>
    private void DashOutOfBushes(bool can)
    {
        if (GetComponent<ItemBushExitSpeedBonusController>() is { } boots)
            boots.Enabled = can;
    }

    private void NarrowSight() =>
        _visibility.InsertOrUpdateRadiusOfType(VisibilityType.EagleSpecial, _visibility.GetRawVisibilityRadius(VisibilityType.Grass));

    private void LockMovement() => _movement.LockMovement(LockOrigin.FlyDiveSpecial, -1, int.MaxValue);

    private void UnlockMovement(int tickAction)
    {
        if (_movement.Exists())
            _movement.UnlockMovement(LockOrigin.FlyDiveSpecial, tickAction);
    }

    private void RefreshAction()
    {
        if (IsServer)
            _visibility.RefreshAction();
    }

    private void StartEffect(EffectType effect)
    {
        foreach (var shown in SceneObject.Each<IEffect>())
            shown.StartEffect(effect, 0);
    }
}
