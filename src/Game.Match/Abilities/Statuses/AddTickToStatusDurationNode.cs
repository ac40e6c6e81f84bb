/*
 * Reads a running status from one port and the ticks to add from the other; if the port yields no
 * status, the null check skips the call and nothing changes.
 */
using Game.Match.Status;

namespace Game.Match.Abilities;

/// <summary>On the server, lets a status last longer.</summary>
public sealed partial class AddTickToStatusDurationNode : SingleExecutionAbilityNode
{
    [Field(Alias = "instance")] public InputDataPort<IStatusBehaviourInstance> StatusInstance { get; set; } = new();

    [Field(Alias = "ticks")] public InputDataPort<int> DurationInTicks { get; set; } = new();

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        if (abilitySystem.IsServer)
            abilityInstance.GetData(StatusInstance)?.AddTicksToDuration(abilityInstance.GetData(DurationInTicks));
    }
}
