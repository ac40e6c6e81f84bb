using Engine.Physics;
using Game.Match.Status;

namespace Game.Match.Abilities;

/// <summary>Asks whether the first of a list who can have statuses has one from somebody.</summary>
public sealed partial class IfAnyCollidersHaveStatusEffectBySource : IfTestNode
{
    [Field(Alias = "status")] public StatusBehaviour StatusBehaviour { get; set; } = null!;

    [Field] public InputDataPort<List<Collider>> Colliders { get; set; } = new();

    /// <summary>The network id of whoever gave it.</summary>
    [Field(Alias = "source")] public InputDataPort<int> SourceId { get; set; } = new();

    protected override bool IfTest()
    {
        foreach (var collider in AbilityInstance.GetData(Colliders) ?? [])
        {
            var statuses = StatusReadings.FindStatuses(collider);
            if (statuses.Exists())
                return statuses.HasBehaviourActiveBySource(StatusBehaviour.BehaviourKey, (uint)AbilityInstance.GetData(SourceId));
        }

        return false;
    }
}
