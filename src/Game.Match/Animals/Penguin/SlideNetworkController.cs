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

/// <summary>Lets the penguin slide on its belly, always when it is in water; what it shoots cools others down.</summary>
public sealed partial class SlideNetworkController : GameNetworkBehaviour, IGameFixedUpdateObserver, IHealth, IShootable, IDynamicSkill, IKnockbackAmplifier
{
    private const int CooldownTicks = 30;

    /// <summary>Whoever comes to see a penguin that slides already is shown so after so many seconds.</summary>
    private const float SecondsToAppear = 0.1f;

    /// <summary>Milliseconds during which nothing ends a slide.</summary>
    [Field] private int _delayWithSlideNonCancelable = 500;

    /// <summary>Milliseconds of standing still that end it.</summary>
    [Field] private int _delayToCancelSlideWhenNotMoving = 200;

    /// <summary>Pushes off who stands.</summary>
    [Field] private float _slideForceWhenNotMoving = 2;

    /// <summary>Milliseconds for which that push may last.</summary>
    [Field] private int _delayToCancelSlideWhenDoingForce = 1000;

    /// <summary>How much slower, by tiers, whom it hits becomes.</summary>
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

    /// <summary>On the server, slides off.</summary>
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

    /// <summary>On the server, ends the slide, unless it has just begun or goes through water.</summary>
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

    /// <summary>Whoever falls does not slide on, wherever he is.</summary>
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

    /// <summary>What comes late is older than what is shown.</summary>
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
