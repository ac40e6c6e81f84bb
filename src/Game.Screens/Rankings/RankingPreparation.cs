/*
 * Gives the base class the one template name to load for the rankings screen.
 */
using Game.Screens.Navigation;

namespace Game.Screens.Rankings;

/// <summary>Loads the rankings' template ahead.</summary>
[InMenus]
internal sealed class RankingPreparation() : Preparation(quiet: 9)
{
    protected override IReadOnlyList<string> Templates => ["RankingScreenView"];
}
