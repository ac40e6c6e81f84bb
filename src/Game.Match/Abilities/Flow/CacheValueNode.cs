/*
 * Copies one value of each of four types from an input port to an output port when a run enters
 * the step, so that later steps can read the values of that moment. The run hands its own copy of
 * the graph to the ports, so two runs of the same graph do not overwrite each other's values.
 */
using System.Numerics;

namespace Game.Match.Abilities;

/// <summary>Stores the present values of data nodes, so that later changes do not affect them.</summary>
public sealed partial class CacheValueNode : SingleExecutionAbilityNode
{
    [Field(Alias = "int")] public InputDataPort<int> IntInputData { get; set; } = new();
    [Field(Alias = "intTo")] public OutputDataPort<int> IntOutputData { get; set; } = OutputDataPort<int>.Unwired;
    [Field(Alias = "float")] public InputDataPort<float> FloatInputData { get; set; } = new();
    [Field(Alias = "floatTo")] public OutputDataPort<float> FloatOutputData { get; set; } = OutputDataPort<float>.Unwired;
    [Field(Alias = "vector")] public InputDataPort<Vector3> Vector3InputData { get; set; } = new();
    [Field(Alias = "vectorTo")] public OutputDataPort<Vector3> Vector3OutputData { get; set; } = OutputDataPort<Vector3>.Unwired;
    [Field(Alias = "bool")] public InputDataPort<bool> BooleanInputData { get; set; } = new();
    [Field(Alias = "boolTo")] public OutputDataPort<bool> BooleanOutputData { get; set; } = OutputDataPort<bool>.Unwired;

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        // All four pairs are copied on each entry, wired or not, so entering again replaces the
        // earlier values.
        abilityInstance.SetData(IntOutputData, abilityInstance.GetData(IntInputData));
        abilityInstance.SetData(FloatOutputData, abilityInstance.GetData(FloatInputData));
        abilityInstance.SetData(Vector3OutputData, abilityInstance.GetData(Vector3InputData));
        abilityInstance.SetData(BooleanOutputData, abilityInstance.GetData(BooleanInputData));
    }
}
