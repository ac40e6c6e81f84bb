using Game.Match.Status;
using Game.Platform.Clock;

namespace Game.Match.Abilities;

/// <summary>On the server, ends what the player did to the target with a status.</summary>
public partial class RemoveStatusOnDamageDealtCallbackNode : ConditionalTargetExecutionCallbackNode
{
    [Field(Alias = "status")] public StatusBehaviour Behaviour { get; set; } = null!;

    protected override void Execute(IAbilityInstance origin, AffectedTarget target)
    {
        if (origin.AbilitySystemObject.IsServer && target.PlayerController.Exists() && target.PlayerController.GetComponent<StatusSystem>() is { } statuses)
            statuses.Remove(Behaviour, origin.AbilitySystemObject.NetId);
    }
}

/// <summary>The same after some time, also when the ability is over by then.</summary>
public sealed partial class DelayedRemoveStatusCallbackNode : RemoveStatusOnDamageDealtCallbackNode
{
    /// <summary>In seconds, of which only whole ones count.</summary>
    [Field(Alias = "delay")] public InputDataPort<float> DelayTime { get; set; } = new();

    protected override void Execute(IAbilityInstance origin, AffectedTarget target) => origin.AbilitySystemObject.StartRoutine(
        AsyncUtils.WaitSecondsAction(MathF.Truncate(origin.GetData(DelayTime)), () => base.Execute(origin, target)));
}
