/*
 * Multiplies two vectors component by component, or passes the entry through unchanged when the
 * condition is false.
 */
using System.Numerics;

namespace Game.Match.Abilities;

/// <summary>Multiplies unless the graph says no.</summary>
public sealed partial class MultiplicationNodeVector : ComputedDataNode<Vector3>
{
    [Field(Alias = "entry")] public InputDataPort<Vector3> EntryValue { get; set; } = new();

    [Field(Alias = "by")] public InputDataPort<Vector3> OpValue { get; set; } = new();

    /// <summary>
    /// Constructed with true, unlike the two vector ports.
    /// </summary>
    [Field(Alias = "when")] public InputDataPort<bool> ShouldOperate { get; set; } = new(true);

    /// <summary>
    /// Entry (1, 2, 3) by (2, 2, 0) gives (2, 4, 0); OpValue is read only if ShouldOperate is true.
    /// </summary>
    protected override Vector3 Compute(IAbilityInstance abilityInstance) =>
        abilityInstance.GetData(ShouldOperate) ? abilityInstance.GetData(EntryValue) * abilityInstance.GetData(OpValue) : abilityInstance.GetData(EntryValue);
}
