namespace Game.Screens.Navigation;

/// <summary>A node in the tree of screens.</summary>
public interface IViewController
{
    string ScreenName { get; }
    SceneObject? ViewSceneObject { get; }
    View? View();
    void Destroy();

    /// <summary>Puts a screen on top of this one.</summary>
    /// <param name="triggerExitAnimation">Hides this screen meanwhile. It appears anew afterwards.</param>
    /// <param name="triggerPresentAnimation">Plays the new screen's entry animation.</param>
    void PresentViewController(IViewController viewController, bool triggerExitAnimation, bool triggerPresentAnimation, Action? afterEnter);

    /// <summary>Removes this screen from the tree, with everything on top of it. The caller decides in the callback whether to destroy or to keep it.</summary>
    void DismissViewController(Action<IViewController>? afterExit);

    /// <summary>Handles the back key on the topmost screen.</summary>
    void BackViewController();

    IViewController GetTopMostViewController();
}

/// <summary>A root screen, which needs no other screen beneath it.</summary>
public interface ISceneViewController : IViewController
{
    void PresentVcRoot();
}

public static class IViewControllerExtensions
{
    /// <summary>Closes a screen for good.</summary>
    public static void DismissAndDestroy<T>(this ViewControllerImplementation<T> vc, Action? afterDestroy = null) where T : View
    {
        vc.OnDestroyCallback = null;
        vc.DismissViewController(_ =>
        {
            vc.Destroy();
            afterDestroy?.Invoke();
        });
    }
}
