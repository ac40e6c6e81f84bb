/*
 * Maps colliders to their status systems through StatusReadings.FindStatuses and outputs them in
 * the order of the input. The list is reused, so it is cleared before each run.
 */
using System.Runtime.InteropServices;
using Engine.Physics;
using Game.Match.Status;

namespace Game.Match.Abilities;

/// <summary>Collects the status systems of all colliders that have one.</summary>
public sealed partial class GetStatusSystemListFromColliderList : SingleExecutionAbilityNode
{
    private readonly List<StatusSystem> _statusSystems = [];

    [Field] public InputDataPort<List<Collider>> Colliders { get; set; } = new();

    [Field(Alias = "result")] public OutputDataPort<List<StatusSystem>> ResultStatusSystems { get; set; } = OutputDataPort<List<StatusSystem>>.Unwired;

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        _statusSystems.Clear();
        foreach (var collider in CollectionsMarshal.AsSpan(abilityInstance.GetData(Colliders)))
        {
            var statuses = StatusReadings.FindStatuses(collider);
            // Colliders without a status system leave no gap, so the result can be shorter than
            // the input. Two colliders that lead to the same system add it twice.
            if (statuses.Exists())
                _statusSystems.Add(statuses);
        }

        abilityInstance.SetData(ResultStatusSystems, _statusSystems);
    }
}
