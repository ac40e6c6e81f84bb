/*
 * Splits a list of colliders by whether a status is active on them and keeps one side. OnEnter
 * refills two lists that the node reuses between runs, one of colliders and one of their status
 * systems, and writes both to the outputs at the end. It has no server check of its own.
 */
using System.Runtime.InteropServices;
using Engine.Physics;
using Game.Match.Status;

namespace Game.Match.Abilities;

/// <summary>Selects the colliders of a list that have a status, or those that lack it.</summary>
public sealed partial class FilterCollidersWithActiveStatus : SingleExecutionAbilityNode
{
    private readonly List<Collider> _picked = [];
    private readonly List<StatusSystem> _statusSystems = [];

    [Field(Alias = "status")] public StatusBehaviour StatusBehaviour { get; set; } = null!;

    [Field] public InputDataPort<List<Collider>> Colliders { get; set; } = new();

    /// <summary>Select the colliders that lack the status.</summary>
    [Field(Alias = "without")] public InputDataPort<bool> WithoutActiveStatus { get; set; } = new();

    [Field(Alias = "statusSystems")] public OutputDataPort<List<StatusSystem>> ResultStatusSystems { get; set; } = OutputDataPort<List<StatusSystem>>.Unwired;

    [Field(Alias = "result")] public OutputDataPort<List<Collider>> ResultColliders { get; set; } = OutputDataPort<List<Collider>>.Unwired;

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        var picked = new ListRefill<Collider>(_picked);
        _statusSystems.Clear();
        var without = abilityInstance.GetData(WithoutActiveStatus);
        foreach (var collider in CollectionsMarshal.AsSpan(abilityInstance.GetData(Colliders)))
        {
            // Skips a collider whose state equals the flag: with the flag false, an active status
            // gives true == false, so the collider stays. One without a StatusSystem is dropped in
            // both modes, even when those lacking the status are wanted.
            if (!collider.Exists() || collider.GetComponent<StatusSystem>() is not { } statuses || statuses.HasBehaviourActive(StatusBehaviour.BehaviourKey) == without)
                continue;

            picked.Add(collider);
            // Added in step with the collider, so both lists are filled in the same order.
            _statusSystems.Add(statuses);
        }

        abilityInstance.SetData(ResultStatusSystems, _statusSystems);
        abilityInstance.SetData(ResultColliders, picked.Finish());
    }
}
