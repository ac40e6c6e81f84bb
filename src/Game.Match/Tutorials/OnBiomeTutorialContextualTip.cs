using Game.Match.Arena;

namespace Game.Match.Tutorials;

/// <summary>Helps on ground of some kind.</summary>
public sealed partial class OnBiomeTutorialContextualTip : BaseTutorialContextualTip
{
    /// <summary>Any bush will do.</summary>
    [Field] private bool _isBush;

    [Field] private List<BiomeType> _biomes = [];

    /// <summary>Bushes hide their visitors wherever he is by now; in the water he is told to leave it.</summary>
    public override bool IsStillTrue => _isBush || IsAvailable;

    protected override bool IsAvailable =>
        Player.GetComponent<BiomeController>() is { CurrentBiome: var biome } && (_isBush ? biome.IsBush() : _biomes.Contains(biome));
}
