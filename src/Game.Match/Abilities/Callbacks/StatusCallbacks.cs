using Game.Match.Status;
using Game.Platform.Clock;

namespace Game.Match.Abilities;

/// <summary>On the server, removes a status that the ability's player gave to the target.</summary>
public partial class RemoveStatusOnDamageDealtCallbackNode : ConditionalTargetExecutionCallbackNode
{
    [Field(Alias = "status")] public StatusBehaviour Behaviour { get; set; } = null!;

    protected override void Execute(IAbilityInstance origin, AffectedTarget target)
    {
        if (origin.AbilitySystemObject.IsServer && target.PlayerController.Exists() && target.PlayerController.GetComponent<StatusSystem>() is { } statuses)
            statuses.Remove(Behaviour, origin.AbilitySystemObject.NetId);
    }
}

/// <summary>Removes the status after a delay, even if the ability is over by then.</summary>
public sealed partial class DelayedRemoveStatusCallbackNode : RemoveStatusOnDamageDealtCallbackNode
{
    /// <summary>Delay in seconds, rounded down to whole seconds.</summary>
    [Field(Alias = "delay")] public InputDataPort<float> DelayTime { get; set; } = new();

    protected override void Execute(IAbilityInstance origin, AffectedTarget target) => origin.AbilitySystemObject.StartRoutine(
        AsyncUtils.WaitSecondsAction(MathF.Truncate(origin.GetData(DelayTime)), () => base.Execute(origin, target)));
}
