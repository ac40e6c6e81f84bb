using System.Runtime.InteropServices;
using Engine.Physics;
using Game.Match.Status;

namespace Game.Match.Abilities;

/// <summary>Tests whether the player has a status.</summary>
public sealed partial class IfStatusBehaviorIsActiveNode : IfTestNode
{
    [Field(Alias = "status")] public StatusBehaviour StatusBehaviour { get; set; } = null!;

    protected override bool IfTest() =>
        AbilityInstance.AbilitySystemObject.StatusSystem is var statuses && statuses.Exists() && statuses.HasBehaviourActive(StatusBehaviour.BehaviourKey);
}

/// <summary>Tests whether the player has a status that a certain player gave them.</summary>
public sealed partial class IfPlayerHaveStatusActiveBySource : IfTestNode
{
    [Field(Alias = "status")] private StatusBehaviour _statusBehaviour = null!;

    /// <summary>Network id of the player who gave the status.</summary>
    [Field(Alias = "source")] public InputDataPort<int> SourceId { get; set; } = new();

    protected override bool IfTest() =>
        AbilityInstance.AbilitySystemObject.StatusSystem is var statuses && statuses.Exists()
        && statuses.HasBehaviourActiveBySource(_statusBehaviour.BehaviourKey, (uint)AbilityInstance.GetData(SourceId));
}

/// <summary>Takes the first collider of a list that can have statuses, and tests whether it has one from a certain player.</summary>
public sealed partial class IfAnyCollidersHaveStatusEffectBySource : IfTestNode
{
    [Field(Alias = "status")] public StatusBehaviour StatusBehaviour { get; set; } = null!;

    [Field] public InputDataPort<List<Collider>> Colliders { get; set; } = new();

    /// <summary>Network id of the player who gave the status.</summary>
    [Field(Alias = "source")] public InputDataPort<int> SourceId { get; set; } = new();

    protected override bool IfTest()
    {
        foreach (var collider in CollectionsMarshal.AsSpan(AbilityInstance.GetData(Colliders)))
        {
            var statuses = StatusReadings.FindStatuses(collider);
            if (statuses.Exists())
                return statuses.HasBehaviourActiveBySource(StatusBehaviour.BehaviourKey, (uint)AbilityInstance.GetData(SourceId));
        }

        return false;
    }
}
