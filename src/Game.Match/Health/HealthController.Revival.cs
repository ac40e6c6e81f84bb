using Engine.Network;
using Game.Match.Rulesets;
using Game.Match.Simulation;
using Game.Match.Status;
using Game.Platform.Objects;

namespace Game.Match.Health;

public partial class HealthController
{
    /// <summary>The share of the maximum that who gets up alone has.</summary>
    private const float LifeWithoutPriest = 0.5f;

    /// <summary>The owner is alive again.</summary>
    public event Action<SceneObject>? OnRevive;

    /// <summary>The owner has revived someone.</summary>
    public event Action? OnReviveOther;

    /// <summary>On the server, brings the owner back to life; how healthy, depends on who does it.</summary>
    public void Revive(SceneObject? priest)
    {
        if (!ServerOnly())
            return;

        ResetMaxHealth();
        DoOnReviveLogic(priest);
        AwaitingRespawn = false;
    }

    public void DoOnReviveLogic(SceneObject? priest)
    {
        if (!ServerOnly())
            return;

        StoreWithoutShield((int)MathF.Round(HealModifier * LifeFrom(priest) * MaxHealth), ChangeHealthOrigin.HealRevive);
        NotifyReviveObservers(CurrentHealthData.Origin);
    }

    /// <summary>Lets the owner stand up, on either side.</summary>
    public void NotifyReviveObservers(ChangeHealthOrigin origin)
    {
        LastChangeHealthOrigin = origin;
        if (_capsuleCollider.Exists())
            _capsuleCollider.Radius = _capsuleRadius;

        SceneObject.Layer = LayerNames.Find("Player");
        foreach (var observer in SceneObject.Each<IHealth>())
            observer.OnRevive();

        OnRevive?.Invoke(SceneObject);
        if (IsServer)
            RpcNotifyReviveObservers((int)origin);
    }

    [ClientCall] public partial void RpcNotifyReviveObservers(int origin);

    private void OnRpcNotifyReviveObservers(int origin)
    {
        if (!IsServer)
            NotifyReviveObservers((ChangeHealthOrigin)origin);
    }

    private float LifeFrom(SceneObject? priest)
    {
        if (!priest.Exists() || priest.GetComponent<HealthController>() is not { } health)
            return Core.CurrentRuleset.ShouldRespawn ? 1 : LifeWithoutPriest;

        health.OnReviveOther?.Invoke();
        var rules = GameCore.Config.Find<TeamData>();
        return rules.Exists()
            ? Math.Clamp(health.CurrentHealthPercent, rules.MinReviveLifePercent, rules.MaxReviveLifePercent)
            : LifeWithoutPriest;
    }
}
