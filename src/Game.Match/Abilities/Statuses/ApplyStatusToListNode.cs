/*
 * Applies one status, with the duration and attributes prepared by the base OnEnter, to each
 * existing entry of a list and outputs the resulting instances. It calls ApplyTo directly, so the
 * inherited outputs for a single target are not written.
 */
using System.Runtime.InteropServices;
using Game.Match.Status;

namespace Game.Match.Abilities;

/// <summary>On the server, gives a status to all status systems of a list.</summary>
public sealed partial class ApplyStatusToListNode : ApplyStatusNode
{
    private readonly List<IStatusBehaviourInstance> _applied = [];

    [Field(Alias = "statusSystems")] public InputDataPort<List<StatusSystem>> StatusSystemList { get; set; } = new();

    [Field(Alias = "instances")] public OutputDataPort<List<IStatusBehaviourInstance>> AppliedList { get; set; } = OutputDataPort<List<IStatusBehaviourInstance>>.Unwired;

    protected override void Apply(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        _applied.Clear();
        foreach (var target in CollectionsMarshal.AsSpan(abilityInstance.GetData(StatusSystemList)))
        {
            // Entries that yield no instance are left out, so positions in the result need not
            // match those in the input.
            if (target.Exists() && ApplyTo(target, abilityInstance) is { } status)
                _applied.Add(status);
        }

        abilityInstance.SetData(AppliedList, _applied);
    }
}
