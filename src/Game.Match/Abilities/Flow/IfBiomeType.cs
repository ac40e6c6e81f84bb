using Game.Match.Arena;

namespace Game.Match.Abilities;

/// <summary>Branches by the kind of ground.</summary>
public sealed partial class IfBiomeType : IfTestNode
{
    [Field(Alias = "biome")] public InputDataPort<BiomeType> BiomeTypeInput { get; set; } = new();

    /// <summary>The kinds that pass.</summary>
    [Field(Alias = "mask")] public BiomeMask CompareValue { get; set; }

    protected override bool IfTest() => CompareValue.IsInMask(AbilityInstance.GetData(BiomeTypeInput));
}
