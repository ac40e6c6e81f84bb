using Game.Platform.Phases;
using Game.Screens.Matches;
using Game.Screens.Navigation;

namespace Game.Screens.Hud;

/// <summary>The screen of a running match, on which everything lies that comes up meanwhile.</summary>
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

    /// <summary>Whoever aims when a question comes up does not shoot by answering it.</summary>
    protected override void AfterExit()
    {
        base.AfterExit();
        if (IsPresentingViewController())
            ViewInstance.LetGoOfAims();
    }

    /// <summary>Nobody leaves a match by accident, but its lobby is no match yet.</summary>
    protected override void OnBackPressed()
    {
        if (ViewInstance.Transform.Root.GetComponentInChildren<LandingView>() is { IsOpen: true } landing)
            landing.Leave();
    }
}
