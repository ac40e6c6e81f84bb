using Engine.Network;
using Game.Match.Effects;
using Game.Match.Simulation;
using Game.Platform.Objects;

namespace Game.Match.Health;

/// <remarks>The order of the properties here is their order on the wire.</remarks>
public partial class HealthController
{
    /// <summary>The share of the maximum below which a health is low.</summary>
    private const float LowHealth = 0.2f;

    /// <summary>On clients: the health is low after a change that was no gain.</summary>
    public event Action? OnLowHealth;

    /// <summary>On clients: the health is no longer low after a gain.</summary>
    public event Action? OnNormalHealth;

    /// <summary>On clients: a med-kit saved the owner from what would have been the last hit.</summary>
    public event Action? OnUseHealthKitBeforeDie;

    [Sync(Hook = nameof(ReceiveHealth))] private partial HealthData CurrentHealthData { get; set; }

    /// <summary>The most health that the owner can have now; on a template, what it starts with.</summary>
    [Field, Sync(Hook = nameof(ReceiveMaxHealth))] public partial int MaxHealth { get; private set; }

    /// <summary>No damage takes the last point of health.</summary>
    [Field, Sync] public partial bool CantDie { get; set; }

    /// <summary>Killed, and waiting to come back.</summary>
    [Sync] public partial bool AwaitingRespawn { get; private set; }

    [ClientCall] public partial void RpcStartChangeMaxHealthEffect(ChangeHealthOrigin reductionOrigin);

    [ClientCall] public partial void RpcOnUseHealthKitBeforeDie();

    protected override void StartClientCallback()
    {
        if (!IsServer && IsOnGround)
            StartRoutine(ShowOnGround());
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
            InitialMaxHealth = received.MaxHealth;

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

        if (IsDead() && !IsServer && Core.RefereeHolder.IsStarted && TeamSize > 1)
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

    private void NotifyMaxHealth(int before)
    {
        foreach (var observer in SceneObject.Each<IOnMaxHealthChanged>())
            observer.OnMaxHealthChanged(before, MaxHealth, CurrentHealthData);
    }

    private void OnRpcStartChangeMaxHealthEffect(ChangeHealthOrigin reductionOrigin)
    {
        if (reductionOrigin == ChangeHealthOrigin.SharpScytheReduction)
            StartEffect(EffectType.SharpScytheHit);
    }

    private void OnRpcOnUseHealthKitBeforeDie()
    {
        StartEffect(EffectType.UseKitBeforeDie);
        foreach (var observer in SceneObject.Each<IHealth>())
            observer.OnHealed(ChangeHealthOrigin.HealUseKitBeforeDie);

        OnUseHealthKitBeforeDie?.Invoke();
    }

    private void StartEffect(EffectType effect)
    {
        foreach (var shown in SceneObject.Each<IEffect>())
            shown.StartEffect(effect, 0);
    }
}
