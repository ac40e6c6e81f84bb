using Engine.Network;
using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Network;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Match.Status;
using Game.Match.Weapons;
using Game.Platform.Objects;

namespace Game.Match.Animals;

/// <summary>Special of the penguin: it slides on its belly, and always does so in water. Its shots slow the players that they hit.</summary>
public sealed partial class SlideNetworkController : GameNetworkBehaviour, IGameFixedUpdateObserver, IHealth, IShootable, IDynamicSkill, IKnockbackAmplifier
{
    private const int CooldownTicks = 30;

    /// <summary>Seconds after which a client shows the slide of a penguin that already slid when the client first saw it.</summary>
    private const float SecondsToAppear = 0.1f;

    /// <summary>Milliseconds from the start during which the slide cannot be ended.</summary>
    [Field] private int _delayWithSlideNonCancelable = 500;

    /// <summary>Milliseconds without movement after which the slide ends.</summary>
    [Field] private int _delayToCancelSlideWhenNotMoving = 200;

    /// <summary>Force that pushes the penguin off if it starts to slide while it stands.</summary>
    [Field] private float _slideForceWhenNotMoving = 2;

    /// <summary>Further milliseconds for which a slide that began with this push does not end for lack of movement.</summary>
    [Field] private int _delayToCancelSlideWhenDoingForce = 1000;

    /// <summary>Speed tiers that a player hit by the penguin's shots gains. It is negative, so they become slower.</summary>
    [Field] private int _slowTier = -15;

    [Field] private float _slowDurationInSeconds = 1;
    [Field] private StatusBehaviour _slowDown = null!;

    private GameInventoryController _inventory = null!;
    private HealthController _health = null!;
    private MovementController _movement = null!;
    private PlayerLatencyController? _latency;
    private SpeedShare _speed;
    private float _amplifier;
    private int _startedTick;
    private int _shortestTicks;
    private int _lastMovingTick;

    [Sync] private partial IsSlidingData Slide { get; set; }

    public bool IsSliding => Slide.IsSliding;

    public float KnockbackAmplifier => IsSliding ? _amplifier : 0;

    private SkillProfile Special => _inventory.GetSkillInSlot(InventorySlotType.Special)!;

    /// <summary>On the server, starts the slide if possible.</summary>
    public void TryStartSlide()
    {
        if (!ServerOnly() || IsSliding || _health.IsDead())
            return;

        var skill = Special;
        Slide = new IsSlidingData(Tick, IsSliding: true);
        _amplifier = skill.SkillData.Get<byte>(NetworkDataType.SlideAdditionalKnockback);
        _startedTick = _lastMovingTick = Tick;
        _shortestTicks = 0;
        _speed.Set(_movement, skill.SkillData.Get<float>(NetworkDataType.SlideAdditionalSpeed));
        if (!_movement.IsMoving)
        {
            _movement.AddSyncForce(Transform.Forward * _slideForceWhenNotMoving, Tick, MovementForceType.None);
            _shortestTicks = ToTicks(_delayToCancelSlideWhenDoingForce) + ToTicks(_delayToCancelSlideWhenNotMoving);
        }

        foreach (var observer in SceneObject.Each<IActiveSkillProgress>())
            observer.SkillStarted(SceneObject, skill, null);
    }

    /// <summary>On the server, ends the slide, unless it has only just begun or the penguin is in water.</summary>
    public void TryStopSlide()
    {
        if (ServerOnly() && IsSliding && !_health.IsDead() && !_movement.IsSwimming && Tick - _startedTick >= ToTicks(_delayWithSlideNonCancelable))
            Stop();
    }

    public bool InUse() => IsSliding;

    public void FixedUpdateLoop()
    {
        if (!IsServer || _health.IsDead() || !_movement.Exists())
            return;

        if (_movement.IsSwimming && !IsSliding)
            TryStartSlide();

        if (IsSliding && !_movement.IsMoving && !_movement.IsSwimming
            && Tick - _lastMovingTick >= ToTicks(_delayToCancelSlideWhenNotMoving) && Tick - _startedTick >= _shortestTicks)
            TryStopSlide();

        if (_movement.IsMoving)
            _lastMovingTick = Tick;
    }

    void IShootable.OnPlayerShot(SkillCategory category, SkillSubCategory subCategory, short damage, int projectileId)
    {
        if (IsServer)
            TryStopSlide();
    }

    void IHealth.OnFall() => Fall();

    protected override void AwakeCallback()
    {
        _inventory = GetComponent<GameInventoryController>()!;
        _health = GetComponent<HealthController>()!;
        _movement = GetComponent<MovementController>()!;
        _latency = GetComponent<PlayerLatencyController>();
    }

    protected override void StartServerCallback()
    {
        if (GetComponent<StatusShootProvider>() is not { } shots)
            return;

        var attributes = new Dictionary<string, float> { [StatusAttributes.Value] = _slowTier };
        shots.AddStatusToShoot(_slowDown, ToTicksFromSeconds(_slowDurationInSeconds), NetId, attributes, EffectType.SlowStatus, VisualEffectWeapon.Freeze);
    }

    protected override void StartClientCallback() => StartRoutine(ShowLate());

    /// <summary>Ends the slide of a penguin that was knocked down, even in water.</summary>
    private void Fall()
    {
        if (IsServer && IsSliding)
            Stop();
    }

    private void Stop()
    {
        Slide = new IsSlidingData(Tick, IsSliding: false);
        _speed.Set(_movement, 0);
        _inventory.SetSpecialReady(Tick - (_latency.Exists() ? _latency.TicksLatency : 0) + CooldownTicks);
        foreach (var observer in SceneObject.Each<IActiveSkillProgress>())
            observer.SkillEnd(SceneObject, null, "");
    }

    /// <summary>Called when a value arrives from the server. Values that are older than the current one are not shown.</summary>
    private void OnSlideChanging(IsSlidingData slide)
    {
        if (slide.Tick >= Slide.Tick && slide.IsSliding != IsSliding)
            Show(slide.IsSliding);
    }

    private void Show(bool isSliding)
    {
        if (isSliding)
            SceneObject.StartSpecial(new SpecialProperties("Slide"));
        else
            SceneObject.StopSpecial(new SpecialProperties("Slide"));
    }

    private IEnumerator<Wait> ShowLate()
    {
        yield return Wait.Seconds(SecondsToAppear);
        if (IsSliding && !_health.IsDead())
            Show(isSliding: true);
    }
}
