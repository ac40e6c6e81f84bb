using Engine.Network;
using Game.Match.Effects;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Status;
using Game.Platform.Objects;

namespace Game.Match.Instincts;

/// <summary>A perk that changes a character's special or passive, for players who have earned it.</summary>
/// <remarks>Derived classes run on the server, and notify the <see cref="IPrimalRenderer"/>s on clients.</remarks>
[Reusable]
public abstract partial class PrimalInstinct : GameNetworkBehaviour
{
    protected const string SpeedUp = "SpeedUpStatusBehaviour";
    protected const string SlowDown = "SlowDownStatusBehaviour";
    protected const string DefenseDown = "DefenseDownStatusBehaviour";

    /// <summary>The key of the instinct in players' profiles.</summary>
    [Field(Alias = "key")] public string ID { get; private set; } = "";

    /// <summary>Whether the player has earned the instinct.</summary>
    public bool IsEnabled { get; private set; }

    /// <summary>Whether the animal's player has earned any of its instincts.</summary>
    public static bool IsAwake(SceneObject animal)
    {
        foreach (var instinct in animal.Each<PrimalInstinct>())
        {
            if (instinct.IsEnabled)
                return true;
        }

        return false;
    }

    public virtual void Enable() => IsEnabled = true;

    public virtual void Disable() => IsEnabled = false;

    [ClientCall(LastsUntil = nameof(RpcEndEffect))] public partial void RpcStartEffect();

    /// <summary>Shows an effect that ends by itself.</summary>
    [ClientCall] public partial void RpcPlayEffect();

    [ClientCall] public partial void RpcUpdateEffect();

    [ClientCall] public partial void RpcEndEffect();

    [ClientCall(LastsUntil = nameof(RpcEndEffect))] public partial void RpcResetEffect(float scale);

    /// <summary>Sends settings such as the size to a renderer when the effect begins.</summary>
    protected virtual void Describe(IPrimalRenderer shown)
    {
    }

    /// <summary>On the server, gives an object a status for a limited time.</summary>
    protected IStatusBehaviourInstance? Affect(SceneObject target, string status, float value, int? ticks, EffectType effect) =>
        target.GetComponent<StatusSystem>()?.Add(GameCore.Config.Load<StatusBehaviour>(status)!, ticks, NetId, StatusAttributes.Of(value), effect);

    private void OnRpcStartEffect()
    {
        foreach (var shown in SceneObject.GetComponentsInChildren<IPrimalRenderer>())
        {
            shown.EffectStarted();
            Describe(shown);
        }
    }

    private void OnRpcPlayEffect() => OnRpcStartEffect();

    private void OnRpcUpdateEffect()
    {
        foreach (var shown in SceneObject.GetComponentsInChildren<IPrimalRenderer>())
            shown.EffectUpdate();
    }

    private void OnRpcEndEffect()
    {
        foreach (var shown in SceneObject.GetComponentsInChildren<IPrimalRenderer>())
            shown.EffectEnd();
    }

    private void OnRpcResetEffect(float scale)
    {
        foreach (var shown in SceneObject.GetComponentsInChildren<IPrimalRenderer>())
            shown.EffectSetting(scale);
    }
}
