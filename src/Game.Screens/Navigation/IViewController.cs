namespace Game.Screens.Navigation;

/// <summary>A screen's place in the tree of screens.</summary>
public interface IViewController
{
    string ScreenName { get; }
    SceneObject? ViewSceneObject { get; }
    View? View();
    void Destroy();

    /// <summary>Puts a screen on top of this one.</summary>
    /// <param name="triggerExitAnimation">This screen is out of sight meanwhile, and appears anew afterwards.</param>
    /// <param name="triggerPresentAnimation">The new screen takes its time to appear.</param>
    void PresentViewController(IViewController viewController, bool triggerExitAnimation, bool triggerPresentAnimation, Action? afterEnter);

    /// <summary>Takes this screen away, with everything on top of it; what becomes of it then is up to the caller.</summary>
    void DismissViewController(Action<IViewController>? afterExit);

    /// <summary>Does what the back key asks for, on the topmost screen.</summary>
    void BackViewController();

    IViewController GetTopMostViewController();
}

/// <summary>A screen that needs no other one beneath it.</summary>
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
