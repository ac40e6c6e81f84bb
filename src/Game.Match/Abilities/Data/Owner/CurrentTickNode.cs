/*
 * Exposes the ability instance's current tick to the graph.
 */
namespace Game.Match.Abilities;

/// <summary>The match's tick.</summary>
public sealed partial class CurrentTickNode : ComputedDataNode<int>
{
    protected override int Compute(IAbilityInstance abilityInstance) =>
        abilityInstance.Tick;
}
