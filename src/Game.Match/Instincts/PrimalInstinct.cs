using Engine.Network;
using Game.Match.Effects;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Status;
using Game.Platform.Objects;

namespace Game.Match.Instincts;

/// <summary>A perk that changes what a character's special or passive does, for players who have earned it.</summary>
/// <remarks>Descendants do their work on the server and tell <see cref="IPrimalRenderer"/>s when there is something to see.</remarks>
[Reusable]
public abstract partial class PrimalInstinct : GameNetworkBehaviour
{
    protected const string SpeedUp = "SpeedUpStatusBehaviour";
    protected const string SlowDown = "SlowDownStatusBehaviour";
    protected const string DefenseDown = "DefenseDownStatusBehaviour";

    /// <summary>What the instinct is called among those that a player has earned.</summary>
    [Field(Alias = "key")] public string ID { get; private set; } = "";

    /// <summary>The player has earned it.</summary>
    public bool IsEnabled { get; private set; }

    /// <summary>An animal's player has earned one of its instincts.</summary>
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

    [ClientCall] public partial void RpcStartEffect();

    [ClientCall] public partial void RpcUpdateEffect();

    [ClientCall] public partial void RpcEndEffect();

    [ClientCall] public partial void RpcResetEffect(float scale);

    /// <summary>Shows an effect on somebody for some ticks.</summary>
    [ClientCall] public partial void RpcStartTimedEffect(EffectType effectType, SceneObject? target, float stopAfterTicks);

    /// <summary>Tells who shows the instinct, as it begins, how large it is and the like.</summary>
    protected virtual void Describe(IPrimalRenderer shown)
    {
    }

    /// <summary>On the server, gives somebody a status; none lasts for good.</summary>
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

    private void OnRpcStartTimedEffect(EffectType effectType, SceneObject? target, float stopAfterTicks)
    {
        if (!target.Exists())
            return;

        foreach (var shown in target.Each<IEffect>())
            shown.StartEffect(effectType, 0);

        StartRoutine(StopEffect(effectType, target, stopAfterTicks / GameConstants.TicksPerSecond));
    }

    private static IEnumerator<Wait> StopEffect(EffectType effectType, SceneObject target, float seconds)
    {
        yield return Wait.Seconds(seconds);
        foreach (var shown in target.Each<IEffect>())
            shown.StopEffect(effectType);
    }
}
