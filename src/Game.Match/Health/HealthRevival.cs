using Game.Match.Rulesets;
using Game.Match.Simulation;
using Game.Match.Status;
using Game.Match.Teams;
using Game.Platform.Collections;
using Game.Platform.Objects;

namespace Game.Match.Health;

/// <summary>Revives players who are knocked down or dead.</summary>
[Reusable]
internal sealed partial class HealthRevival(HealthController health, HealthDeath death)
{
    [Dependency] private partial GameCore Core { get; }

    /// <summary>The share of the maximum health with which a player gets up without a teammate's help.</summary>
    private const float HealthShareWithoutHelp = 0.5f;

    /// <summary>Called when the owner is alive again.</summary>
    public Listeners<Action<SceneObject>> OnRevive { get; } = new();

    /// <summary>Raised when the owner has revived a teammate.</summary>
    public event Action? OnReviveOther;

    public void ForgetObservers()
    {
        OnRevive.Clear();
        OnReviveOther = null;
    }

    /// <summary>On the server, revives the owner. The health of the teammate who helps decides how much health the owner gets.</summary>
    public void Revive(SceneObject? priest)
    {
        health.ResetMaxHealth();
        health.StoreWithoutShield((int)MathF.Round(health.HealModifier * LifeFrom(priest) * health.MaxHealth), ChangeHealthOrigin.HealRevive);
        StandUp(health.GetHealthOrigin());
        health.AwaitingRespawn = false;
    }

    /// <summary>Lets the owner stand up, on the server and on clients.</summary>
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
            return Core.CurrentRuleset.ShouldRespawn ? 1 : HealthShareWithoutHelp;

        reviver.Revival.OnReviveOther?.Invoke();
        var rules = GameCore.Config.Find<TeamData>();
        return rules.Exists()
            ? Math.Clamp(reviver.CurrentHealthPercent, rules.MinReviveLifePercent, rules.MaxReviveLifePercent)
            : HealthShareWithoutHelp;
    }
}
