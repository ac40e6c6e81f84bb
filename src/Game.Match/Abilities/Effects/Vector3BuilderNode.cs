/*
 * Reads three float ports of a run and stores them in its data as one Vector3, under the port
 * Result.
 */
using System.Numerics;

namespace Game.Match.Abilities;

/// <summary>Builds a vector.</summary>
public sealed partial class Vector3BuilderNode : SingleExecutionAbilityNode
{
    [Field(Alias = "x")] public InputDataPort<float> XPort { get; set; } = new();
    [Field(Alias = "y")] public InputDataPort<float> YPort { get; set; } = new();
    [Field(Alias = "z")] public InputDataPort<float> ZPort { get; set; } = new();
    [Field] public OutputDataPort<Vector3> Result { get; set; } = OutputDataPort<Vector3>.Unwired;

    /// <summary>
    /// The vector is computed once, on entry; inputs that change later reach Result only when the
    /// step is entered again.
    /// </summary>
    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance) =>
        abilityInstance.SetData(Result, new Vector3(abilityInstance.GetData(XPort), abilityInstance.GetData(YPort), abilityInstance.GetData(ZPort)));
}
