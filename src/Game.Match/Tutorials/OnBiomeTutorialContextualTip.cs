using Game.Match.Arena;

namespace Game.Match.Tutorials;

/// <summary>A tip for moments when the player is in a certain biome.</summary>
public sealed partial class OnBiomeTutorialContextualTip : BaseTutorialContextualTip
{
    /// <summary>Whether the tip is for all kinds of bushes.</summary>
    [Field] private bool _isBush;

    [Field] private List<BiomeType> _biomes = [];

    /// <summary>A tip on bushes stays true after leaving them. The tip on water asks the player to leave the water, and ends there.</summary>
    public override bool IsStillTrue => _isBush || IsAvailable;

    protected override bool IsAvailable =>
        Player.GetComponent<BiomeController>() is { CurrentBiome: var biome } && (_isBush ? biome.IsBush() : _biomes.Contains(biome));
}
