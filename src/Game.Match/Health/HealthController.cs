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
using Game.Match.Visibility;
using Game.Platform.Geometry;
using Game.Platform.Objects;
using Game.Platform.Ui;

namespace Game.Match.Health;

/// <summary>The health of a player or of any other object that can be damaged.</summary>
/// <remarks>Only the server changes it. An owner at 0 lies on the ground, and is dead only when <see cref="IsReallyDead"/> says so.</remarks>
[Reusable]
public sealed partial class HealthController : GameNetworkBehaviour, IHit, IGameFixedUpdateObserver
{
    [Dependency] private partial AssetDatabase Assets { get; }
    [Dependency] private partial GameCore Core { get; }

    /// <summary>Health below this share of the maximum counts as low.</summary>
    private const float LowHealthShare = 0.2f;

    /// <summary>The largest active shield; 0 for no limit.</summary>
    [Field] public int MaxShield { get; private set; }

    internal int ShieldLimit => MaxShield > 0 ? MaxShield : int.MaxValue;

    /// <summary>Ignores the attack modifiers of the attacker's statuses.</summary>
    [Field] internal bool AvoidDamageController { get; private set; }

    /// <summary>The origins of heals that no modifier changes.</summary>
    [Field] private List<ChangeHealthOrigin> _changeHealthOriginsToAvoidAmplifying = [];

    // Clients receive the following properties in this order.
    [Sync(Hook = nameof(ReceiveHealth))] private partial HealthData CurrentHealthData { get; set; }

    /// <summary>The present maximum of health; on a template, the initial one.</summary>
    [Field, Sync(Hook = nameof(ReceiveMaxHealth))] public partial int MaxHealth { get; internal set; }

    /// <summary>Whether damage leaves the owner at least one point of health.</summary>
    [Field, Sync] public partial bool CantDie { get; set; }

    /// <summary>Whether the owner was killed and waits to respawn.</summary>
    [Sync] public partial bool AwaitingRespawn { get; internal set; }

    private readonly HealthLimit _limit;
    private readonly HealthShields _shields;
    private readonly PlayerRespawn _respawn;
    private readonly HealthDeath _death;
    private readonly HealthDamage _damage;
    private readonly TeamLossCheck _teamLoss;
    private SharedSwitch _invincible;
    private StatusSystem? _statusSystem;
    private StatusValue? _healModifierStatusValue;
    private Routine _showsOnGround;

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

    /// <summary>Raised when the owner lost health or shield, with the lost health, the attacker and the cause.</summary>
    public event Action<int, SceneObject?, ChangeHealthOrigin>? OnTookDamage;

    /// <summary>Raised on clients when health is low after a change other than a heal.</summary>
    public event Action? OnLowHealth;

    /// <summary>Raised on clients when health is no longer low after a heal.</summary>
    public event Action? OnNormalHealth;

    /// <summary>Raised on clients when a med-kit saved the owner from the last hit.</summary>
    public event Action? OnUseHealthKitBeforeDie;

    /// <summary>The player whose health this is; null for other objects.</summary>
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

    /// <summary>Whether the owner is knocked down, and will be revived or die.</summary>
    public bool IsOnGround => !_death.IsFinal && !AwaitingRespawn && CurrentHealth == 0;

    public bool SkipShieldSoundOnChange => CurrentHealthData.SkipShieldSound;

    public ChangeHealthOrigin LastChangeHealthOrigin { get; internal set; }

    /// <summary>Whether the last change has raised the health. Clients receive no heals without an effect, so a host must not show them either.</summary>
    internal bool HasGained { get; private set; }

    /// <summary>The points of health gained in healing pools.</summary>
    public int ThermalHealthHealed { get; set; }

    /// <summary>The factor for heals, from the owner's statuses.</summary>
    public float HealModifier =>
        _statusSystem.Exists() && _healModifierStatusValue.Exists() ? 1 + _statusSystem.GetValue(_healModifierStatusValue) : 1;

    public bool Invincible => _invincible.IsOn;

    /// <summary>Whether the owner can revive itself with a defibrillator vest.</summary>
    public bool CanUseDefibrillatorVest => GetComponent<ItemDefibrillatorVestController>() is { CanBeUsed: true };

    /// <inheritdoc cref="PlayerRespawn.CanRespawn"/>
    public bool CanRespawn => _respawn.CanRespawn;

    public SecondaryHealthController? SecondaryHealthController { get; private set; }

    /// <summary>Whether the secondary health takes all damage at present.</summary>
    public bool IsUsingSecondaryHealth { get; private set; }

    /// <summary>Clients receive no changes of players whom they cannot see, so that hidden players can recover unnoticed.</summary>
    protected override bool IsPrivate => true;

    internal static int TeamSize => GameCore.TeamManager?.TeamSize ?? 1;

    internal HealthRevival Revival { get; }

    internal GameInventoryController? Inventory { get; private set; }

    internal bool IsGuard => PlayerController.Exists() && PlayerController.IsGuard;

    /// <summary>Dead or on the ground.</summary>
    public bool IsDead() => _death.IsFinal || CurrentHealth < 1;

    /// <summary>Whether the owner is dead, and does not come back.</summary>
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

    /// <summary>On the server, applies the damage modifiers of the attacker, then those of the owner.</summary>
    public int AmplifyDamage(ref HitData hit, out SceneObject? attackerObject)
    {
        attackerObject = null;
        return ServerOnly() ? HealthDamage.Amplify(ref hit, SceneObject, out attackerObject) : 0;
    }

    /// <summary>On the server, damages the owner; false when the damage had no effect.</summary>
    public bool TakeDamage(int damage, SceneObject? attackerObj, ChangeHealthOrigin origin, bool bypassInvincibility, bool isCritical)
    {
        if (!ServerOnly())
            return false;

        return IsUsingSecondaryHealth && SecondaryHealthController.Exists()
            ? SecondaryHealthController.TakeDamage(damage)
            : _damage.Take(damage, attackerObj, origin, bypassInvincibility, isCritical);
    }

    /// <summary>On the server, adjusts a damage to the difference of levels.</summary>
    public int ReduceDeltaLevelDamage(int damage, SceneObject? attackerObj, ChangeHealthOrigin origin) =>
        ServerOnly() ? LevelDifference.Apply(damage, PlayerController, attackerObj, origin) : 0;

    /// <summary>Predicts how much health a damage would cost now, without dealing it.</summary>
    public int CalculateTookDamageWithoutMutations(int damage) =>
        Invincible ? 0 : Math.Min(Math.Max(_shields.Foresee(damage), 0), CurrentHealth);

    /// <summary>Makes the owner invincible, or takes this back. Calls are counted: each caller that sets it must take it back.</summary>
    public void SetInvincible(bool invincible) => _invincible.Set(invincible);

    /// <summary>On the server, gives the owner a shield, or adds to the present one.</summary>
    /// <param name="protectAmount">The damage that the shield absorbs.</param>
    /// <param name="origin">The source of the shield.</param>
    /// <param name="infinite">Whether the shield never wears out.</param>
    /// <param name="skipSound">Whether clients play no sound.</param>
    /// <param name="overrideAmount">Whether to replace the present shield, unless it is stronger, in place of adding to it.</param>
    public void SetShield(int protectAmount, ChangeHealthOrigin origin, bool infinite, bool skipSound, bool overrideAmount)
    {
        if (ServerOnly())
            _shields.Set(protectAmount, origin, infinite, skipSound, overrideAmount);
    }

    /// <summary>On the server, heals the owner. A knocked-down or dead owner is healed only with <paramref name="force"/>.</summary>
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

    /// <summary>On the server, heals the owner by a percentage of the maximum, from 0 to 100.</summary>
    public void HealPercent(float healPercent, ChangeHealthOrigin origin, bool force) =>
        Heal((int)MathF.Round(healPercent / 100 * MaxHealth), origin, force);

    /// <summary>On the server, sets the maximum of health. An increase also heals by the same amount.</summary>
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

    /// <summary>Changes the maximum by a share of the initial one; a negative share lowers it.</summary>
    public void IncreaseMaxHealth(float percentage, ChangeHealthOrigin changeOrigin) =>
        IncreaseMaxHealth((int)MathF.Round(InitialMaxHealth * percentage), changeOrigin);

    public void ResetMaxHealth() => ChangeMaxHealth(InitialMaxHealth, ChangeHealthOrigin.ResetMaxHealth);

    /// <summary>On the server, sets the maximum and the present health to a value, and removes the shield.</summary>
    public void ForceSetMaxHealth(int value)
    {
        if (ServerOnly())
            _limit.Force(value);
    }

    /// <summary>On the server, multiplies the maximum by the owner's bonus when a match starts.</summary>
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

    /// <summary>On the server, lets a killed player wait to respawn. Has no effect on a player who waits already.</summary>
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

    /// <summary>Shows the death of a player who will respawn, and the points that the killer gets for it.</summary>
    [ClientCall] public partial void RpcOnDieVfx(byte points);

    [ClientCall] public partial void RpcOnRespawnVfx();

    [ClientCall(LastsUntil = nameof(RpcRespawnUnlocks))] public partial void RpcRespawnLocks();

    [ClientCall] public partial void RpcRespawnUnlocks();

    internal static short Saturate(int value) => (short)Math.Clamp(value, short.MinValue, short.MaxValue);

    /// <summary>Stores a new state. A state that differs from the present one only in its cause is ignored.</summary>
    internal void Store(int health, int shield, ChangeHealthOrigin origin, bool wasCriticalHit = false, bool skipShieldSound = false)
    {
        HasGained = health > CurrentHealth;
        CurrentHealthData = new HealthData(Saturate(health), Saturate(MaxHealth), Saturate(shield), origin, wasCriticalHit, skipShieldSound);
        LastChangeHealthOrigin = CurrentHealthData.Origin;
        if (CurrentHealth <= 0 && !IsPlayer)
            GameCore.Wake(this);
    }

    internal void StoreWithoutShield(int health, ChangeHealthOrigin origin)
    {
        // Clients no longer see the shield, so it must not go on protecting.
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

    /// <summary>On the server, sends the owner's place to clients that could not see the owner until now, for instance at its death.</summary>
    /// <param name="hidden">Set if the owner may still be hidden from some of them, who are told nothing.</param>
    internal void TellWhere(VisibilityController? hidden = null)
    {
        foreach (var observer in Identity.Observers)
        {
            if (!Identity.IsUnseenBy(observer) || !Viewer.Of(observer).MayKnow(hidden))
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
        LastChangeHealthOrigin = GetHealthOrigin();
        if (!IsServer && IsOnGround && _death.CanLieDown)
            _showsOnGround = StartRoutine(ShowOnGround());
    }

    protected override void OnDestroy()
    {
        _death.ForgetObservers();
        Revival.ForgetObservers();
        OnUseHealthKitBeforeDie = null;
        OnTookDamage = null;
        base.OnDestroy();
    }

    /// <summary>Lays the owner down for a client that joins while the owner is on the ground, unless a teammate was faster.</summary>
    private IEnumerator<Wait> ShowOnGround()
    {
        yield return Wait.Seconds(0.1f);
        if (IsOnGround)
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
        // On a host, the code that changed the health has already notified observers, except of a grown shield.
        if (!IsServer || (gained == 0 && lostShield < 0))
            NotifyObservers(-gained, lostShield, received.Origin, null, received.WasCriticalHit);

        if (gained > 0 && CurrentHealthPercent >= LowHealthShare)
            OnNormalHealth?.Invoke();
        else if (gained <= 0 && CurrentHealthPercent < LowHealthShare)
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
        if (IsServer)
            return;

        // The new health arrives only after this call.
        _showsOnGround.Stop();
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

    private void OnRpcOnDieVfx(byte points) => HealthEffects.ShowDeath(SceneObject, points);

    private void OnRpcOnRespawnVfx() => HealthEffects.ShowRespawn(SceneObject);

    private void OnRpcRespawnLocks()
    {
        if (!IsServer)
            _respawn.Lock();
    }

    private void OnRpcRespawnUnlocks() => _respawn.Unlock();
}
