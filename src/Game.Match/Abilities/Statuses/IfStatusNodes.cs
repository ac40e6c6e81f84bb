using System.Runtime.InteropServices;
using Engine.Physics;
using Game.Match.Status;

namespace Game.Match.Abilities;

/// <summary>Asks whether the player has a status.</summary>
public sealed partial class IfStatusBehaviorIsActiveNode : IfTestNode
{
    [Field(Alias = "status")] public StatusBehaviour StatusBehaviour { get; set; } = null!;

    protected override bool IfTest() =>
        AbilityInstance.AbilitySystemObject.StatusSystem is var statuses && statuses.Exists() && statuses.HasBehaviourActive(StatusBehaviour.BehaviourKey);
}

/// <summary>Asks whether the player has a status from somebody.</summary>
public sealed partial class IfPlayerHaveStatusActiveBySource : IfTestNode
{
    [Field(Alias = "status")] private StatusBehaviour _statusBehaviour = null!;

    /// <summary>The network id of whoever gave it.</summary>
    [Field(Alias = "source")] public InputDataPort<int> SourceId { get; set; } = new();

    protected override bool IfTest() =>
        AbilityInstance.AbilitySystemObject.StatusSystem is var statuses && statuses.Exists()
        && statuses.HasBehaviourActiveBySource(_statusBehaviour.BehaviourKey, (uint)AbilityInstance.GetData(SourceId));
}

/// <summary>Asks whether the first of a list who can have statuses has one from somebody.</summary>
public sealed partial class IfAnyCollidersHaveStatusEffectBySource : IfTestNode
{
    [Field(Alias = "status")] public StatusBehaviour StatusBehaviour { get; set; } = null!;

    [Field] public InputDataPort<List<Collider>> Colliders { get; set; } = new();

    /// <summary>The network id of whoever gave it.</summary>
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
