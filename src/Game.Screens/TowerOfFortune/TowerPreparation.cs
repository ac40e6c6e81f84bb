/*
 * Supplies the tower's hall, screen and view template to be prepared; both lists are empty while
 * the tower cannot be shown.
 */
using Game.Metagame.TowerOfFortune;
using Game.Screens.Navigation;

namespace Game.Screens.TowerOfFortune;

/// <summary>Loads the tower ahead, for players who can enter it.</summary>
[InMenus]
internal sealed partial class TowerPreparation() : Preparation(quiet: 5)
{
    [Dependency] private partial TowerOfFortuneProvider Provider { get; }
    [Dependency] private partial AssetDatabase Assets { get; }

    protected override IReadOnlyList<Action> Parts => IsOpen ? [() => Assets.Load<SceneObject>("TowerHall"), Menus.Prepare<TowerOfFortuneViewController>] : [];
    protected override IReadOnlyList<string> Templates => IsOpen ? ["TowerOfFortuneView"] : [];

    /// <summary>
    /// A free entry is not required, so the tower also loads for players who would have to pay.
    /// </summary>
    private bool IsOpen => Provider.CanShowToF(requiresFreeEntry: false);
}
