/*
 * Chooses between two float inputs by a boolean input.
 */
namespace Game.Match.Abilities;

/// <summary>Gives one of two numbers; only that one is read.</summary>
public sealed partial class ReturnFloatFromLogicResultNode : ComputedDataNode<float>
{
    [Field(Alias = "test")] public InputDataPort<bool> LogicResultInputData { get; set; } = new();

    [Field(Alias = "yes")] public InputDataPort<float> TrueValueInputData { get; set; } = new();

    [Field(Alias = "no")] public InputDataPort<float> FalseValueInputData { get; set; } = new();

    /// <summary>
    /// The inner read picks a port, not a value, and the outer one reads it. The other branch is
    /// therefore not evaluated, which matters if it is costly or has side effects.
    /// </summary>
    protected override float Compute(IAbilityInstance abilityInstance) =>
        abilityInstance.GetData(abilityInstance.GetData(LogicResultInputData) ? TrueValueInputData : FalseValueInputData);
}
