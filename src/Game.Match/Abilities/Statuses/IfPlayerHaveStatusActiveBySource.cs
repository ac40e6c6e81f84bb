using Game.Match.Status;

namespace Game.Match.Abilities;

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
