/*
 * Widens a byte from the graph to int without loss, so the result lies between 0 and 255.
 */
namespace Game.Match.Abilities;

/// <summary>A byte as a whole number.</summary>
public sealed partial class CastByteToIntNode : ComputedDataNode<int>
{
    [Field(Alias = "value")] public InputDataPort<byte> ByteValue { get; set; } = new();

    protected override int Compute(IAbilityInstance abilityInstance) =>
        abilityInstance.GetData(ByteValue);
}
