using Game.Match.Arena;
using Game.Match.Visibility;

namespace Game.Match.Tutorials;

/// <summary>A tip for moments when the player is in a certain biome.</summary>
public sealed partial class OnBiomeTutorialContextualTip : BaseTutorialContextualTip
{
    /// <summary>Whether the tip is for all kinds of bushes.</summary>
    [Field] private bool _isBush;

    [Field] private List<BiomeType> _biomes = [];

    /// <summary>
    /// A tip on bushes stays true after leaving them, but not while others see the player there. The tip on water asks the player to leave the
    /// water, and ends there.
    /// </summary>
    public override bool IsStillTrue => _isBush ? !IsThere || IsHidden : IsAvailable;

    protected override bool IsAvailable => IsThere && (!_isBush || IsHidden);

    private bool IsThere =>
        Player.GetComponent<BiomeController>() is { CurrentBiome: var biome } && (_isBush ? biome.IsBush() : _biomes.Contains(biome));

    /// <summary>Whether a bush would hide the player, which it does not during a fight.</summary>
    private bool IsHidden => Player.GetComponent<VisibilityController>() is { IsOpenlySeen: false };
}
