using Engine.Network;
using Engine.Physics;
using Game.Match.Animals;
using Game.Match.Inventory;
using Game.Match.Items;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Status;
using Game.Platform.Geometry;

namespace Game.Match.Health;

/// <summary>The health of a player or of anything else that can be damaged.</summary>
/// <remarks>The server alone changes it. Who is at 0 lies on the ground, and is dead only when that was decided.</remarks>
public partial class HealthController : GameNetworkBehaviour, IHit, IGameFixedUpdateObserver
{
    [Dependency] private partial AssetDatabase Assets { get; }
    [Dependency] private static partial LayerNames LayerNames { get; }
    [Dependency] private partial GameCore Core { get; }

    private const float MinimumHealthAllowedPercentage = 0.5f;

    /// <summary>How much the active shield can take at most.</summary>
    [Field] public int MaxShield { get; private set; }

    /// <summary>What makes attackers stronger does not count here.</summary>
    [Field] private bool _avoidDamageController;

    /// <summary>Heals that nothing makes stronger.</summary>
    [Field] private List<ChangeHealthOrigin> _changeHealthOriginsToAvoidAmplifying = [];

    private int _minimumMaxHealthAllowed;
    private Shield[] _inheritedShields = [];
    private Shield? _shield;
    private GameInventoryController? _inventory;
    private DamageController? _damageController;
    private StatusSystem? _statusSystem;
    private StatusValue? _healModifierStatusValue;
    private ItemDefibrillatorVestController? _defibrillatorVest;
    private CapsuleCollider? _capsuleCollider;
    private float _capsuleRadius;

    /// <summary>None for things that nobody plays.</summary>
    public PlayerController? PlayerController { get; private set; }

    public bool IsPlayer => PlayerController.Exists();

    public int CurrentHealth => CurrentHealthData.Health;

    public int CurrentShield => CurrentHealthData.Shield;

    /// <summary>The maximum before anything raised or lowered it.</summary>
    public int InitialMaxHealth { get; private set; }

    public float CurrentHealthPercent => CurrentHealth / (float)MaxHealth;

    public float CurrentMaxHealthPercent => MaxHealth / (float)InitialMaxHealth;

    public float CurrentHealthAndShieldPercent => (CurrentHealth + CurrentShield) / (float)MaxHealth;

    public bool IsFullHp => CurrentHealth >= MaxHealth;

    /// <summary>Knocked down, to be revived or to die.</summary>
    public bool IsOnGround => !_isDead && CurrentHealth == 0;

    public bool SkipShieldSoundOnChange => CurrentHealthData.SkipShieldSound;

    public ChangeHealthOrigin LastChangeHealthOrigin { get; private set; }

    /// <summary>The health gained in healing pools.</summary>
    public int ThermalHealthHealed { get; set; }

    /// <summary>What heals are multiplied with.</summary>
    public float HealModifier =>
        _statusSystem.Exists() && _healModifierStatusValue.Exists() ? 1 + _statusSystem.GetValue(_healModifierStatusValue) : 1;

    public SecondaryHealthController? SecondaryHealthController { get; private set; }

    /// <summary>The second health takes all damage now.</summary>
    public bool IsUsingSecondaryHealth { get; private set; }

    private static int TeamSize => GameCore.TeamManager?.TeamSize ?? 1;

    private bool IsGuard => PlayerController.Exists() && PlayerController.IsGuard;

    /// <summary>Dead or on the ground.</summary>
    public bool IsDead() => _isDead || CurrentHealth < 1;

    /// <summary>Dead for good.</summary>
    public bool IsReallyDead() => _isDead;

    public ChangeHealthOrigin GetHealthOrigin() => CurrentHealthData.Origin;

    public void SetupSecondaryHealth(SecondaryHealthController controller, bool isEnabled)
    {
        if (!ServerOnly())
            return;

        SecondaryHealthController = controller;
        IsUsingSecondaryHealth = isEnabled;
    }

    protected override void AwakeCallback()
    {
        InitialMaxHealth = MaxHealth;
        _minimumMaxHealthAllowed = (int)MathF.Round(MinimumHealthAllowedPercentage * MaxHealth);
        Store(MaxHealth, shield: 0, ChangeHealthOrigin.HealStartOfGame);

        PlayerController = GetComponent<PlayerController>();
        _inventory = GetComponent<GameInventoryController>();
        _damageController = GetComponent<DamageController>();
        _statusSystem = GetComponent<StatusSystem>();
        _inheritedShields = GetComponents<Shield>();
        _capsuleCollider = GetComponent<CapsuleCollider>();
        if (_capsuleCollider.Exists())
            _capsuleRadius = _capsuleCollider.Radius;

        if (!GameCore.Enabled)
            return;

        _delayToCheckTeamDead = _random.Range(0.1f, 0.125f);
        _healModifierStatusValue = Assets.Main.Load<StatusValue>("HealModifierStatusValue");
    }

    protected override void StartCallback() => _defibrillatorVest = GetComponent<ItemDefibrillatorVestController>();

    protected override void OnDestroy()
    {
        OnUseHealthKitBeforeDie = null;
        OnDied = null;
        OnGround = null;
        OnRevive = null;
        OnReviveOther = null;
        OnRespawn = null;
        OnTookDamage = null;
        base.OnDestroy();
    }

    private static short Saturate(int value) => (short)Math.Clamp(value, short.MinValue, short.MaxValue);

    /// <summary>Keeps a new state, unless only its cause differs from the present one.</summary>
    private void Store(int health, int shield, ChangeHealthOrigin origin, bool wasCriticalHit = false, bool skipShieldSound = false)
    {
        CurrentHealthData = new HealthData(Saturate(health), Saturate(MaxHealth), Saturate(shield), origin, wasCriticalHit, skipShieldSound);
        LastChangeHealthOrigin = CurrentHealthData.Origin;
    }
}
