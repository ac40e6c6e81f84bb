/*
 * Casts a float from the graph to int by cutting toward zero: 2.7 gives 2, and -2.7 gives -2.
 */
namespace Game.Match.Abilities;

/// <summary>A number without its fraction.</summary>
public sealed partial class CastFloatToIntNode : ComputedDataNode<int>
{
    [Field(Alias = "value")] public InputDataPort<float> InputValue { get; set; } = new();

    protected override int Compute(IAbilityInstance abilityInstance) =>
        (int)abilityInstance.GetData(InputValue);
}
