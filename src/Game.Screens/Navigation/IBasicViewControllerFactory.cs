using Game.Platform.Loading;
using Game.Screens.Widgets;

namespace Game.Screens.Navigation;

/// <summary>Makes the few screens that are needed before the game knows its player.</summary>
public interface IBasicViewControllerFactory
{
    ILoadingViewController CreateLoadingViewController();
    GenericPopupViewController CreateGenericPopupViewController();
}

/// <summary>Covers everything while something loads.</summary>
public interface ILoadingViewController : ISceneViewController
{
    void SetupLoadProgress(ILoadProgress progress);

    /// <summary>Shows a text that says what the player is waiting for, in place of the tips. An empty key brings the tips back.</summary>
    void Explain(string textKey);

    /// <summary>Fades out, and is gone afterwards.</summary>
    void DismissWithAnimation(Action? completion);
}
