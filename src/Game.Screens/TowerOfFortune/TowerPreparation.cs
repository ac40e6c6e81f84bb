using Game.Metagame.TowerOfFortune;
using Game.Screens.Navigation;

namespace Game.Screens.TowerOfFortune;

/// <summary>Makes the tower ready, for players to whom it is open.</summary>
[InMenus]
internal sealed partial class TowerPreparation() : Preparation(quiet: 5)
{
    [Dependency] private partial TowerOfFortuneProvider Provider { get; }
    [Dependency] private partial AssetDatabase Assets { get; }

    protected override IReadOnlyList<Action> Parts => IsOpen ? [() => Assets.Load<SceneObject>("TowerHall"), Menus.Prepare<TowerOfFortuneViewController>] : [];
    protected override IReadOnlyList<string> Templates => IsOpen ? ["TowerOfFortuneView"] : [];

    private bool IsOpen => Provider.CanShowToF(requiresFreeEntry: false);
}
