/*
 * Tests the biome from its input port against a mask of accepted biomes.
 */
using Game.Match.Arena;

namespace Game.Match.Abilities;

/// <summary>Asks whether the ground is one of several kinds.</summary>
public sealed partial class CompareBiomeTypeNode : ComputedDataNode<bool>
{
    [Field(Alias = "biome")] public InputDataPort<BiomeType> BiomeTypeInput { get; set; } = new();

    /// <summary>
    /// Set on the node itself rather than wired, so it doesn't vary with the graph's values.
    /// </summary>
    [Field(Alias = "mask")] public BiomeMask CompareValue { get; set; }

    protected override bool Compute(IAbilityInstance abilityInstance) =>
        CompareValue.IsInMask(abilityInstance.GetData(BiomeTypeInput));
}
