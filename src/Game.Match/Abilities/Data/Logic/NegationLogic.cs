/*
 * Inverts its boolean input, so that a graph can use the opposite of a condition.
 */
namespace Game.Match.Abilities;

/// <summary>Turns a truth round.</summary>
public sealed partial class NegationLogic : ComputedDataNode<bool>
{
    [Field(Alias = "value")] public InputDataPort<bool> BoolValue { get; set; } = new();

    protected override bool Compute(IAbilityInstance abilityInstance) =>
        !abilityInstance.GetData(BoolValue);
}
