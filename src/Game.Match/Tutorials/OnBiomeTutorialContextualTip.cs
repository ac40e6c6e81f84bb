using Game.Match.Arena;

namespace Game.Match.Tutorials;

/// <summary>Helps on ground of some kind.</summary>
public sealed partial class OnBiomeTutorialContextualTip : BaseTutorialContextualTip
{
    /// <summary>Any bush will do.</summary>
    [Field] private bool _isBush;

    [Field] private List<BiomeType> _biomes = [];

    protected override bool IsAvailable =>
        Player.GetComponent<BiomeController>() is { CurrentBiome: var biome } && (_isBush ? biome.IsBush() : _biomes.Contains(biome));
}
