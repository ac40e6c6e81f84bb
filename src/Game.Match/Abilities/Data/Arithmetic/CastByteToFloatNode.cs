/*
 * Widens a byte from the graph to float, which holds each value from 0 to 255 exactly.
 */
namespace Game.Match.Abilities;

/// <summary>A byte as a number.</summary>
public sealed partial class CastByteToFloatNode : ComputedDataNode<float>
{
    [Field(Alias = "value")] public InputDataPort<byte> ByteValue { get; set; } = new();

    protected override float Compute(IAbilityInstance abilityInstance) =>
        abilityInstance.GetData(ByteValue);
}
