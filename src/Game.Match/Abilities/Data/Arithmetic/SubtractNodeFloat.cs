/*
 * Subtracts one float input from another, reading both ports anew on each computation.
 */
namespace Game.Match.Abilities;

/// <summary>The difference of two numbers.</summary>
public sealed partial class SubtractNodeFloat : ComputedDataNode<float>
{
    [Field(Alias = "from")] public InputDataPort<float> FloatData1 { get; set; } = new();

    [Field(Alias = "value")] public InputDataPort<float> FloatData2 { get; set; } = new();

    /// <summary>
    /// Order matters: from 1.5, value 2 gives -0.5, not 0.5.
    /// </summary>
    protected override float Compute(IAbilityInstance abilityInstance) =>
        abilityInstance.GetData(FloatData1) - abilityInstance.GetData(FloatData2);
}
