/*
 * Counts the entries of a collider list from the graph, duplicates included, and takes a null list
 * as 0.
 */
using Engine.Physics;

namespace Game.Match.Abilities;

/// <summary>How many colliders a list has.</summary>
public sealed partial class ListCountNode : ComputedDataNode<int>
{
    [Field(Alias = "list")] public InputDataPort<List<Collider>> ListColliderValue { get; set; } = new();

    protected override int Compute(IAbilityInstance abilityInstance) =>
        abilityInstance.GetData(ListColliderValue)?.Count ?? 0;
}
