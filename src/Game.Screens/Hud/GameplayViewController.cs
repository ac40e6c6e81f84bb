using Game.Screens.Navigation;

namespace Game.Screens.Hud;

/// <summary>The screen of a running match, on which everything lies that comes up meanwhile.</summary>
public sealed class GameplayViewController(GameplayView view) : SceneViewControllerImplementation<GameplayView>(view)
{
    /// <summary>Nobody leaves a match by accident.</summary>
    protected override void OnBackPressed()
    {
    }
}
