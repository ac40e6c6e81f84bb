using Game.Match.Rulesets;
using Game.Match.Simulation;
using Game.Match.Status;
using Game.Match.Teams;
using Game.Platform.Collections;
using Game.Platform.Objects;

namespace Game.Match.Health;

/// <summary>Brings the knocked down and the dead back to life.</summary>
[Reusable]
internal sealed partial class HealthRevival(HealthController health, HealthDeath death)
{
    [Dependency] private partial GameCore Core { get; }

    /// <summary>The share of the maximum that who gets up alone has.</summary>
    private const float LifeWithoutPriest = 0.5f;

    /// <summary>The owner is alive again.</summary>
    public Listeners<Action<SceneObject>> OnRevive { get; } = new();

    /// <summary>The owner has revived someone.</summary>
    public event Action? OnReviveOther;

    public void ForgetObservers()
    {
        OnRevive.Clear();
        OnReviveOther = null;
    }

    /// <summary>On the server, brings the owner back to life; how healthy, depends on who does it.</summary>
    public void Revive(SceneObject? priest)
    {
        health.ResetMaxHealth();
        health.StoreWithoutShield((int)MathF.Round(health.HealModifier * LifeFrom(priest) * health.MaxHealth), ChangeHealthOrigin.HealRevive);
        StandUp(health.GetHealthOrigin());
        health.AwaitingRespawn = false;
    }

    /// <summary>Lets the owner stand up, on either side.</summary>
    public void StandUp(ChangeHealthOrigin origin)
    {
        health.LastChangeHealthOrigin = origin;
        death.StandUp();
        foreach (var observer in health.SceneObject.Each<IHealth>())
            observer.OnRevive();

        foreach (var listener in OnRevive)
            listener(health.SceneObject);
        if (health.IsServer)
            health.RpcNotifyReviveObservers((int)origin);
    }

    private float LifeFrom(SceneObject? priest)
    {
        if (!priest.Exists() || priest.GetComponent<HealthController>() is not { } reviver)
            return Core.CurrentRuleset.ShouldRespawn ? 1 : LifeWithoutPriest;

        reviver.Revival.OnReviveOther?.Invoke();
        var rules = GameCore.Config.Find<TeamData>();
        return rules.Exists()
            ? Math.Clamp(reviver.CurrentHealthPercent, rules.MinReviveLifePercent, rules.MaxReviveLifePercent)
            : LifeWithoutPriest;
    }
}
