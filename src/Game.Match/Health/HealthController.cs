using System.Numerics;
using Engine.Network;
using Game.Match.Animals;
using Game.Match.Effects;
using Game.Match.Inventory;
using Game.Match.Items;
using Game.Match.Movement;
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Rulesets;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Status;
using Game.Match.Teams;
using Game.Platform.Geometry;
using Game.Platform.Objects;
using Game.Platform.Ui;

namespace Game.Match.Health;

/// <summary>The health of a player or of anything else that can be damaged.</summary>
/// <remarks>The server alone changes it. Who is at 0 lies on the ground, and is dead only when that was decided.</remarks>
[Reusable]
public sealed partial class HealthController : GameNetworkBehaviour, IHit, IGameFixedUpdateObserver
{
    [Dependency] private partial AssetDatabase Assets { get; }
    [Dependency] private partial GameCore Core { get; }

    /// <summary>The share of the maximum below which a health is low.</summary>
    private const float LowHealth = 0.2f;

    /// <summary>How much the active shield can take at most; 0 for any amount.</summary>
    [Field] public int MaxShield { get; private set; }

    internal int ShieldLimit => MaxShield > 0 ? MaxShield : int.MaxValue;

    /// <summary>What makes attackers stronger does not count here.</summary>
    [Field] internal bool AvoidDamageController { get; private set; }

    /// <summary>Heals that nothing makes stronger.</summary>
    [Field] private List<ChangeHealthOrigin> _changeHealthOriginsToAvoidAmplifying = [];

    // What follows is written to clients in this order.
    [Sync(Hook = nameof(ReceiveHealth))] private partial HealthData CurrentHealthData { get; set; }

    /// <summary>The most health that the owner can have now; on a template, what it starts with.</summary>
    [Field, Sync(Hook = nameof(ReceiveMaxHealth))] public partial int MaxHealth { get; internal set; }

    /// <summary>No damage takes the last point of health.</summary>
    [Field, Sync] public partial bool CantDie { get; set; }

    /// <summary>Killed, and waiting to come back.</summary>
    [Sync] public partial bool AwaitingRespawn { get; internal set; }

    private readonly HealthLimit _limit;
    private readonly HealthShields _shields;
    private readonly PlayerRespawn _respawn;
    private readonly HealthDeath _death;
    private readonly HealthDamage _damage;
    private readonly TeamLossCheck _teamLoss;
    private int _invincibleCount;
    private StatusSystem? _statusSystem;
    private StatusValue? _healModifierStatusValue;

    public HealthController()
    {
        _limit = new HealthLimit(this);
        _shields = new HealthShields(this);
        _respawn = new PlayerRespawn(this);
        _death = new HealthDeath(this, _respawn);
        Revival = new HealthRevival(this, _death);
        _damage = new HealthDamage(this, _shields, _death);
        _teamLoss = new TeamLossCheck(this);
    }

    /// <inheritdoc cref="HealthDeath.OnWillDie"/>
    public event Action? OnWillDie { add => _death.OnWillDie += value; remove => _death.OnWillDie -= value; }

    /// <inheritdoc cref="HealthDeath.OnDied"/>
    public event Action<SceneObject, SceneObject?, ChangeHealthOrigin>? OnDied { add => _death.OnDied += value; remove => _death.OnDied -= value; }

    /// <inheritdoc cref="HealthDeath.OnGround"/>
    public event Action<SceneObject, SceneObject?, ChangeHealthOrigin>? OnGround { add => _death.OnGround.Add(value); remove => _death.OnGround.Remove(value); }

    /// <inheritdoc cref="HealthDeath.OnRespawn"/>
    public event Action? OnRespawn { add => _death.OnRespawn += value; remove => _death.OnRespawn -= value; }

    /// <inheritdoc cref="HealthRevival.OnRevive"/>
    public event Action<SceneObject>? OnRevive { add => Revival.OnRevive.Add(value); remove => Revival.OnRevive.Remove(value); }

    /// <inheritdoc cref="HealthRevival.OnReviveOther"/>
    public event Action? OnReviveOther { add => Revival.OnReviveOther += value; remove => Revival.OnReviveOther -= value; }

    /// <summary>Health was lost, or shield: how much health, by whom and with what.</summary>
    public event Action<int, SceneObject?, ChangeHealthOrigin>? OnTookDamage;

    /// <summary>On clients: the health is low after a change that was no gain.</summary>
    public event Action? OnLowHealth;

    /// <summary>On clients: the health is no longer low after a gain.</summary>
    public event Action? OnNormalHealth;

    /// <summary>On clients: a med-kit saved the owner from what would have been the last hit.</summary>
    public event Action? OnUseHealthKitBeforeDie;

    /// <summary>None for things that nobody plays.</summary>
    public PlayerController? PlayerController { get; private set; }

    public bool IsPlayer => PlayerController.Exists();

    public int CurrentHealth => CurrentHealthData.Health;

    public int CurrentShield => CurrentHealthData.Shield;

    /// <inheritdoc cref="HealthLimit.Initial"/>
    public int InitialMaxHealth => _limit.Initial;

    public float CurrentHealthPercent => CurrentHealth / (float)MaxHealth;

    public float CurrentMaxHealthPercent => MaxHealth / (float)InitialMaxHealth;

    public float CurrentHealthAndShieldPercent => (CurrentHealth + CurrentShield) / (float)MaxHealth;

    public bool IsFullHp => CurrentHealth >= MaxHealth;

    /// <summary>Knocked down, to be revived or to die.</summary>
    public bool IsOnGround => !_death.IsFinal && !AwaitingRespawn && CurrentHealth == 0;

    public bool SkipShieldSoundOnChange => CurrentHealthData.SkipShieldSound;

    public ChangeHealthOrigin LastChangeHealthOrigin { get; internal set; }

    /// <summary>The health gained in healing pools.</summary>
    public int ThermalHealthHealed { get; set; }

    /// <summary>What heals are multiplied with.</summary>
    public float HealModifier =>
        _statusSystem.Exists() && _healModifierStatusValue.Exists() ? 1 + _statusSystem.GetValue(_healModifierStatusValue) : 1;

    public bool Invincible => _invincibleCount > 0;

    /// <summary>The owner could bring itself back to life.</summary>
    public bool CanUseDefibrillatorVest => GetComponent<ItemDefibrillatorVestController>() is { CanBeUsed: true };

    /// <inheritdoc cref="PlayerRespawn.CanRespawn"/>
    public bool CanRespawn => _respawn.CanRespawn;

    public SecondaryHealthController? SecondaryHealthController { get; private set; }

    /// <summary>The second health takes all damage now.</summary>
    public bool IsUsingSecondaryHealth { get; private set; }

    /// <summary>Nobody learns how well a hidden player recovers.</summary>
    protected override bool IsPrivate => true;

    internal static int TeamSize => GameCore.TeamManager?.TeamSize ?? 1;

    internal HealthRevival Revival { get; }

    internal GameInventoryController? Inventory { get; private set; }

    internal bool IsGuard => PlayerController.Exists() && PlayerController.IsGuard;

    /// <summary>Dead or on the ground.</summary>
    public bool IsDead() => _death.IsFinal || CurrentHealth < 1;

    /// <summary>Dead for good.</summary>
    public bool IsReallyDead() => _death.IsFinal;

    public ChangeHealthOrigin GetHealthOrigin() => CurrentHealthData.Origin;

    public void SetupSecondaryHealth(SecondaryHealthController controller, bool isEnabled)
    {
        if (!ServerOnly())
            return;

        SecondaryHealthController = controller;
        IsUsingSecondaryHealth = isEnabled;
    }

    public void FixedUpdateLoop()
    {
        if (_teamLoss.BeginTick())
            _death.Die();

        _respawn.BeginTick();
        if (!IsPlayer && CurrentHealth > 0)
            GameCore.Rest(this);
    }

    public void OnReceiveHit(HitData hit)
    {
        if (!IsServer)
            return;

        var damage = AmplifyDamage(ref hit, out var attacker);
        TakeDamage(damage, attacker, hit.SkillCategory.ToChangeHealthOrigin(), bypassInvincibility: false, hit.IsCritical);
    }

    /// <summary>On the server, the damage of a hit after what makes the attacker's hits, and then hits on the owner, harder.</summary>
    public int AmplifyDamage(ref HitData hit, out SceneObject? attackerObject)
    {
        attackerObject = null;
        return ServerOnly() ? HealthDamage.Amplify(ref hit, SceneObject, out attackerObject) : 0;
    }

    /// <summary>On the server, hurts the owner; false when nothing of it came through.</summary>
    public bool TakeDamage(int damage, SceneObject? attackerObj, ChangeHealthOrigin origin, bool bypassInvincibility, bool isCritical)
    {
        if (!ServerOnly())
            return false;

        return IsUsingSecondaryHealth && SecondaryHealthController.Exists()
            ? SecondaryHealthController.TakeDamage(damage)
            : _damage.Take(damage, attackerObj, origin, bypassInvincibility, isCritical);
    }

    /// <summary>On the server, the damage after the difference of levels.</summary>
    public int ReduceDeltaLevelDamage(int damage, SceneObject? attackerObj, ChangeHealthOrigin origin) =>
        ServerOnly() ? LevelDifference.Apply(damage, PlayerController, attackerObj, origin) : 0;

    /// <summary>How much health a damage would cost as things stand. Nothing changes by it.</summary>
    public int CalculateTookDamageWithoutMutations(int damage) =>
        Invincible ? 0 : Math.Min(Math.Max(_shields.Foresee(damage), 0), CurrentHealth);

    /// <summary>Makes the owner invincible for as long as nobody takes it back; each who gives it takes back his own.</summary>
    public void SetInvincible(bool invincible) => _invincibleCount = Math.Max(0, _invincibleCount + (invincible ? 1 : -1));

    /// <summary>On the server, gives the owner a shield, or adds to the one it has.</summary>
    /// <param name="protectAmount">How much it takes.</param>
    /// <param name="origin">What gives it.</param>
    /// <param name="infinite">It never wears out.</param>
    /// <param name="skipSound">Clients play no sound.</param>
    /// <param name="overrideAmount">Replaces the present shield, unless that is stronger, in place of adding to it.</param>
    public void SetShield(int protectAmount, ChangeHealthOrigin origin, bool infinite, bool skipSound, bool overrideAmount)
    {
        if (ServerOnly())
            _shields.Set(protectAmount, origin, infinite, skipSound, overrideAmount);
    }

    /// <summary>On the server, heals the owner; one who is down only when forced.</summary>
    public void Heal(int amount, ChangeHealthOrigin origin, bool force)
    {
        if (!ServerOnly() || amount <= 0 || (IsDead() && !force))
            return;

        if (!_changeHealthOriginsToAvoidAmplifying.Contains(origin))
        {
            amount = (int)MathF.Ceiling(HealModifier * amount);
            foreach (var amplifier in SceneObject.Each<IHealAmplifier>())
                amount = amplifier.Amplify(amount, origin);
        }

        Store(Math.Min(CurrentHealth + amount, MaxHealth), CurrentShield, origin);
        foreach (var observer in SceneObject.Each<IHealth>())
            observer.OnHealed(origin);
    }

    /// <inheritdoc cref="Heal"/>
    public void HealAmount(int amount, ChangeHealthOrigin origin, bool force) => Heal(amount, origin, force);

    /// <summary>The same by a percentage of the maximum, 100 for all of it.</summary>
    public void HealPercent(float healPercent, ChangeHealthOrigin origin, bool force) =>
        Heal((int)MathF.Round(healPercent / 100 * MaxHealth), origin, force);

    /// <summary>On the server, sets how healthy the owner can be; what is gained heals as well.</summary>
    public void ChangeMaxHealth(int newMaxHealth, ChangeHealthOrigin changeOrigin)
    {
        if (ServerOnly())
            _limit.Change(newMaxHealth, changeOrigin);
    }

    public void IncreaseMaxHealth(int healthIncrement, ChangeHealthOrigin changeOrigin)
    {
        if (ServerOnly() && !IsDead())
            _limit.Increase(healthIncrement, changeOrigin);
    }

    /// <summary>The same by a share of the initial maximum; less than 0 lowers it.</summary>
    public void IncreaseMaxHealth(float percentage, ChangeHealthOrigin changeOrigin) =>
        IncreaseMaxHealth((int)MathF.Round(InitialMaxHealth * percentage), changeOrigin);

    public void ResetMaxHealth() => ChangeMaxHealth(InitialMaxHealth, ChangeHealthOrigin.ResetMaxHealth);

    /// <summary>On the server, makes the owner as healthy as this, without a shield.</summary>
    public void ForceSetMaxHealth(int value)
    {
        if (ServerOnly())
            _limit.Force(value);
    }

    /// <summary>On the server, when a match starts, makes the owner healthier by what it is worth.</summary>
    public void SetMaxHealthBonus(float bonus)
    {
        if (ServerOnly())
            _limit.AddBonus(bonus);
    }

    /// <inheritdoc cref="HealthRevival.Revive"/>
    public void Revive(SceneObject? priest)
    {
        if (ServerOnly())
            Revival.Revive(priest);
    }

    /// <inheritdoc cref="HealthRevival.StandUp"/>
    public void NotifyReviveObservers(ChangeHealthOrigin origin) => Revival.StandUp(origin);

    /// <inheritdoc cref="HealthDeath.LieDown"/>
    public void DoOnGroundLogic() => _death.LieDown();

    /// <inheritdoc cref="HealthDeath.Die"/>
    public void DoOnDieLogic()
    {
        if (ServerOnly())
            _death.Die();
    }

    /// <summary>On the server, lets a player wait for his return; whoever waits already goes on as before.</summary>
    public void ScheduleRespawn(int ticksToRespawn)
    {
        if (ServerOnly())
            _respawn.Schedule(ticksToRespawn);
    }

    [ClientCall] public partial void RpcStartChangeMaxHealthEffect(ChangeHealthOrigin reductionOrigin);

    [ClientCall] public partial void RpcOnUseHealthKitBeforeDie();

    [ClientCall]
    public partial void RpcOnBeingHit(short finalDamage, short rawDamage, short damageWithoutLevelDifference, ChangeHealthOrigin origin, uint attackerId);

    [ClientCall] public partial void RpcNotifyReviveObservers(int origin);

    [ClientCall] public partial void RpcDoDie(uint killerNetId, ChangeHealthOrigin origin);

    [TargetCall] private partial void TargetFoundAt(NetworkConnection connection, Vector2 place);

    [ClientCall] public partial void RpcOnDieVfx();

    [ClientCall] public partial void RpcOnRespawnVfx();

    [ClientCall] public partial void RpcRespawnLocks();

    [ClientCall] public partial void RpcRespawnUnlocks();

    internal static short Saturate(int value) => (short)Math.Clamp(value, short.MinValue, short.MaxValue);

    /// <summary>Keeps a new state, unless only its cause differs from the present one.</summary>
    internal void Store(int health, int shield, ChangeHealthOrigin origin, bool wasCriticalHit = false, bool skipShieldSound = false)
    {
        CurrentHealthData = new HealthData(Saturate(health), Saturate(MaxHealth), Saturate(shield), origin, wasCriticalHit, skipShieldSound);
        LastChangeHealthOrigin = CurrentHealthData.Origin;
        if (CurrentHealth <= 0 && !IsPlayer)
            GameCore.Wake(this);
    }

    internal void StoreWithoutShield(int health, ChangeHealthOrigin origin)
    {
        // A shield that clients no longer see must not go on protecting.
        _shields.RemoveActive();
        Store(health, shield: 0, origin);
    }

    internal void NotifyFall()
    {
        foreach (var observer in SceneObject.Each<IHealth>())
            observer.OnFall();
    }

    internal void NotifyMaxHealth(int before)
    {
        foreach (var observer in SceneObject.Each<IOnMaxHealthChanged>())
            observer.OnMaxHealthChanged(before, MaxHealth, CurrentHealthData);
    }

    internal void NotifyObservers(int deltaHealth, int deltaShield, ChangeHealthOrigin origin, SceneObject? attacker, bool isCritical)
    {
        var isGain = deltaHealth < 1 && deltaShield < 1;
        foreach (var observer in SceneObject.Each<IHealth>())
        {
            if (!isGain)
                observer.OnTookDamage(deltaHealth, deltaShield, origin);

            if (isGain && deltaHealth < 0)
                observer.OnHealed(origin);

            if (isGain && deltaShield < 0)
                observer.OnAddedShield();
        }

        if (isGain)
            return;

        if (isCritical)
        {
            foreach (var shown in SceneObject.Each<ICriticalHit>())
                shown.PlayCriticalHitEffect();
        }

        OnTookDamage?.Invoke(deltaHealth, attacker, origin);
    }

    /// <summary>On the server, tells everybody where the owner falls who did not see him before.</summary>
    internal void TellWhere()
    {
        foreach (var observer in Identity.Observers)
        {
            if (!Identity.IsUnseenBy(observer))
                continue;

            Identity.SetSeenBy(observer, isSeen: true);
            TargetFoundAt(observer, Transform.Position.ToVector2());
        }
    }

    protected override void AwakeCallback()
    {
        _limit.Setup();
        Store(MaxHealth, shield: 0, ChangeHealthOrigin.HealStartOfGame);

        PlayerController = GetComponent<PlayerController>();
        Inventory = GetComponent<GameInventoryController>();
        _statusSystem = GetComponent<StatusSystem>();
        _shields.Setup();
        _damage.Setup();
        _death.Setup();
        if (!GameCore.Enabled)
            return;

        _teamLoss.Setup(_random);
        _healModifierStatusValue = Assets.Main.Load<StatusValue>("HealModifierStatusValue");
    }

    protected override void StartClientCallback()
    {
        if (!IsServer && IsOnGround && _death.CanLieDown)
            StartRoutine(ShowOnGround());
    }

    protected override void OnDestroy()
    {
        _death.ForgetObservers();
        Revival.ForgetObservers();
        OnUseHealthKitBeforeDie = null;
        OnTookDamage = null;
        base.OnDestroy();
    }

    /// <summary>Whoever comes into a match finds some already on the ground.</summary>
    private IEnumerator<Wait> ShowOnGround()
    {
        yield return Wait.Seconds(0.1f);
        DoOnGroundLogic();
    }

    private void ReceiveHealth(HealthData received)
    {
        var before = CurrentHealthData;
        var maxHealthBefore = MaxHealth;
        MaxHealth = received.MaxHealth;
        if (received.Origin == ChangeHealthOrigin.ForceMaxHealth)
            _limit.Initial = received.MaxHealth;

        if (maxHealthBefore != received.MaxHealth || received == before)
            return;

        CurrentHealthData = received;
        LastChangeHealthOrigin = received.Origin;
        var gained = received.Health - before.Health;
        var lostShield = before.Shield - received.Shield;
        // A host hears of everything but a grown shield from what changed the health, and should not hear it twice.
        if (!IsServer || (gained == 0 && lostShield < 0))
            NotifyObservers(-gained, lostShield, received.Origin, null, received.WasCriticalHit);

        if (gained > 0 && CurrentHealthPercent >= LowHealth)
            OnNormalHealth?.Invoke();
        else if (gained <= 0 && CurrentHealthPercent < LowHealth)
            OnLowHealth?.Invoke();

        if (IsDead() && !IsServer && Core.RefereeHolder.IsStarted && _death.CanLieDown)
            DoOnGroundLogic();

        if (received.Origin == ChangeHealthOrigin.HealingPool && gained > 0)
            ThermalHealthHealed += gained;
    }

    private void ReceiveMaxHealth(int received)
    {
        var before = MaxHealth;
        MaxHealth = received;
        NotifyMaxHealth(before);
    }

    private void OnRpcStartChangeMaxHealthEffect(ChangeHealthOrigin reductionOrigin) => HealthEffects.ShowMaxHealthChange(SceneObject, reductionOrigin);

    private void OnRpcOnUseHealthKitBeforeDie()
    {
        HealthEffects.ShowSaved(SceneObject);
        OnUseHealthKitBeforeDie?.Invoke();
    }

    private void OnRpcOnBeingHit(short finalDamage, short rawDamage, short damageWithoutLevelDifference, ChangeHealthOrigin origin, uint attackerId)
    {
        var attacker = GameNetworkHelper.GetObjectFromNetIdValue(attackerId);
        if (!IsServer && attacker.Exists())
            _damage.Report(finalDamage, damageWithoutLevelDifference, origin, attacker);
    }

    private void OnRpcNotifyReviveObservers(int origin)
    {
        if (!IsServer)
            NotifyReviveObservers((ChangeHealthOrigin)origin);
    }

    private void OnTargetFoundAt(Vector2 place)
    {
        if (GetComponent<MovementEntityInterpolationController>() is { } shown)
            shown.AppearAt(place);
    }

    private void OnRpcDoDie(uint killerNetId, ChangeHealthOrigin origin)
    {
        if (!IsServer)
            _death.ReceiveDeath(GameNetworkHelper.GetObjectFromNetIdValue(killerNetId), origin);
    }

    private void OnRpcOnDieVfx() => HealthEffects.ShowDeath(SceneObject);

    private void OnRpcOnRespawnVfx() => HealthEffects.ShowRespawn(SceneObject);

    private void OnRpcRespawnLocks()
    {
        if (!IsServer)
            _respawn.Lock();
    }

    private void OnRpcRespawnUnlocks() => _respawn.Unlock();
}
