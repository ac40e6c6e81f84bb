using Game.Screens.Navigation;

namespace Game.Screens.Rankings;

/// <summary>Makes the rankings ready.</summary>
[InMenus]
internal sealed class RankingPreparation() : Preparation(quiet: 9)
{
    protected override IReadOnlyList<string> Templates => ["RankingScreenView"];
}
