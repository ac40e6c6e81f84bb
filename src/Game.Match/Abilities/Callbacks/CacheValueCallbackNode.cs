/*
 * Copies an int, a float, a vector and a bool from input ports to output ports each time a target
 * is touched and the inherited condition is true. The target's own data plays no part. When one
 * run touches several targets, each call writes the same ports again, so later nodes see the
 * values of the last call.
 */
using System.Numerics;

namespace Game.Match.Abilities;

/// <summary>Stores the present values of data nodes when a target is touched.</summary>
public sealed partial class CacheValueCallbackNode : ConditionalExecutionCallbackNode
{
    [Field(Alias = "int")] public InputDataPort<int> IntInputData { get; set; } = new();
    [Field(Alias = "intTo")] public OutputDataPort<int> IntOutputData { get; set; } = OutputDataPort<int>.Unwired;
    [Field(Alias = "float")] public InputDataPort<float> FloatInputData { get; set; } = new();
    [Field(Alias = "floatTo")] public OutputDataPort<float> FloatOutputData { get; set; } = OutputDataPort<float>.Unwired;
    [Field(Alias = "vector")] public InputDataPort<Vector3> Vector3InputData { get; set; } = new();
    [Field(Alias = "vectorTo")] public OutputDataPort<Vector3> Vector3OutputData { get; set; } = OutputDataPort<Vector3>.Unwired;
    [Field(Alias = "bool")] public InputDataPort<bool> BooleanInputData { get; set; } = new();
    [Field(Alias = "boolTo")] public OutputDataPort<bool> BooleanOutputData { get; set; } = OutputDataPort<bool>.Unwired;

    protected override void Execute(IAbilityInstance origin, AffectedTarget target)
    {
        // Each input is read just before its own output is written, not all four up front, so keep
        // this order.
        origin.SetData(IntOutputData, origin.GetData(IntInputData));
        origin.SetData(FloatOutputData, origin.GetData(FloatInputData));
        origin.SetData(Vector3OutputData, origin.GetData(Vector3InputData));
        origin.SetData(BooleanOutputData, origin.GetData(BooleanInputData));
    }
}
