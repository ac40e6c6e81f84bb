using Game.Platform.Phases;
using Game.Screens.Matches;
using Game.Screens.Navigation;

namespace Game.Screens.Hud;

/// <summary>The screen of a running match. Popups open on top of it.</summary>
public sealed partial class GameplayViewController(GameplayView view) : SceneViewControllerImplementation<GameplayView>(view)
{
    [Dependency] private partial GameStateObserverController Phases { get; }

    protected override void Present()
    {
        base.Present();
        Phases.SetGameState(GameState.Gameplay);
    }

    protected override void Dismiss()
    {
        Phases.UnsetGameState(GameState.Gameplay);
        base.Dismiss();
    }

    /// <summary>Cancels all aims when a popup opens, so that the answer to it does not shoot.</summary>
    protected override void AfterExit()
    {
        base.AfterExit();
        if (IsPresentingViewController())
            ViewInstance.LetGoOfAims();
    }

    /// <summary>Leaves the lobby. During a match, the back key does nothing.</summary>
    protected override void OnBackPressed()
    {
        if (ViewInstance.Transform.Root.GetComponentInChildren<LandingView>() is { IsOpen: true } landing)
            landing.Leave();
    }
}
