/*
 * Tests whether an integer input equals a number fixed on the node.
 */
namespace Game.Match.Abilities;

/// <summary>Asks for one whole number.</summary>
public sealed partial class EqualsIntegerNode : ComputedDataNode<bool>
{
    [Field(Alias = "entry")] public InputDataPort<int> EntryValue { get; set; } = new();

    /// <summary>
    /// Not a port; 0 unless set.
    /// </summary>
    [Field(Alias = "with")] public int CompareValue { get; set; }

    protected override bool Compute(IAbilityInstance abilityInstance) =>
        abilityInstance.GetData(EntryValue) == CompareValue;
}
