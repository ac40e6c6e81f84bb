using Game.Platform.Loading;
using Game.Platform.Logs;
using Game.Platform.Preferences;
using Game.Screens.Widgets;

namespace Game.Screens.Navigation;

/// <summary>Holds the root screen, and everything that can appear on top of it at any moment: the loading screen, short messages, lost connections.</summary>
public sealed partial class SceneWireframe : IOverlayMessageDisplayer, IDisposable
{
    [Dependency] private partial AssetDatabase Assets { get; }
    [Dependency] private partial PlayerPreferencesVolatile PlayerPreferencesVolatile { get; }
    [Dependency] private partial IBasicViewControllerFactory BasicViewControllerFactory { get; }
    [Dependency] private partial ViewControllerFactory ViewControllerFactory { get; }

    private const string ContentSceneName = "ContentScene";

    public SceneWireframe() => ViewControllerFactory.HasRoom = false;

    /// <summary>The root screen, on which all others lie.</summary>
    public IViewController? CurrentViewController
    {
        get;
        private set
        {
            field = value;
            ViewControllerFactory.HasRoom = value != null && value != CurrentLoadingViewController;
        }
    }

    /// <summary>The root screen that the player sees: the loading screen while it shows.</summary>
    internal IViewController? VisibleViewController => CurrentLoadingViewController ?? CurrentViewController;

    /// <summary>Whether there was no root screen yet, only the loading screen.</summary>
    public bool IsStarting() => CurrentViewController == null;

    /// <summary>Shows the loading screen until the game has started and the player is logged in.</summary>
    public void Start(LoadProgressMap progressMap)
    {
        _loadProgressMap = progressMap;
        PresentLoadingView("starting");
        PresentLoadingView("connection");
    }

    /// <summary>Destroys the present root screen, with everything on it, and shows another one.</summary>
    public void PresentRootViewController<T>(T viewController, Action<T>? completion = null) where T : ISceneViewController
    {
        var isFirst = IsStarting();
        Guard.Run(DismissRootViewController);

        // Assets that the first screen or a match has preloaded are not in use yet. Clearing the cache would load them again.
        if (!isFirst && !PlayerPreferencesVolatile.InGameplay)
            Assets.ClearCache();

        viewController.PresentVcRoot();
        Adopt(viewController);
        if (viewController.View() is var view && view.Exists())
            Crossing.To(view);

        completion?.Invoke(viewController);
        ViewControllerFactory.CreateNextScheduledViewController();
    }

    /// <summary>Shows the menus, at the start of the game or after a match.</summary>
    /// <param name="create">Creates the root screen of the menus, once there is a scene for it.</param>
    /// <param name="completion">Goes to one of the pages.</param>
    public void PresentMetagame<T>(Func<T> create, Action<T>? completion = null) where T : ISceneViewController
    {
        PlayerPreferencesVolatile.InGameplay = false;
        var scenes = Runtime.Current.Scenes;
        scenes.SetActive(Framework.RootScene = scenes.Find(ContentSceneName) ?? scenes.Create(ContentSceneName));
        PresentRootViewController(create(), completion);
    }

    /// <summary>Shows a match. Screens that open on top of it are created in its scene.</summary>
    public void PresentGameplay(ISceneViewController match)
    {
        PlayerPreferencesVolatile.InGameplay = true;
        Framework.RootScene = match.ViewSceneObject!.Scene;
        PresentRootViewController(match);
    }

    public void DismissRootViewController()
    {
        var root = CurrentViewController;
        CurrentViewController = null;

        // A message on the loading screen can make that the root for a while. It is dismissed when nothing loads any more.
        if (root != CurrentLoadingViewController)
            root?.DismissViewController(static left => left.Destroy());
    }

    /// <summary>The screen on which a popup can open: the root screen, or the loading screen without one.</summary>
    public IViewController? GetActiveSceneViewController() => CurrentViewController ?? CurrentLoadingViewController;

    /// <summary>Goes back like the back key, for devices with another control for it.</summary>
    public void OnBackPressed() => VisibleViewController?.BackViewController();

    public void ShowMessage(string message) => Toast(toasts => toasts.CreateShortMessage().Setup(message));
    public void ShowMessage(string messageKey, ToastMessageType type) => Toast(toasts => toasts.CreateMessage().Setup(messageKey, type));
    public void ShowLocalizedMessage(string message, ToastMessageType type) => Toast(toasts => toasts.CreateMessage().SetupLocalizedMessage(message, type));

    /// <summary>Removes a message that is no longer true.</summary>
    public static void EndMessage(string messageKey) => ToastView.Withdraw(Localize(messageKey));

    public void ShowMissionMessage(string message, float initialValue, float endValue, float fullValue, bool completed) =>
        Toast(toasts => Fill(toasts.CreateMissionProgressMessage(), message, initialValue, endValue, fullValue, completed));

    public void ShowSagaMapMissionMessage(string message, float initialValue, float endValue, float fullValue, bool completed) =>
        Toast(toasts => Fill(toasts.CreateSagaMapMissionProgressMessage(), message, initialValue, endValue, fullValue, completed));

    public void ShowBattlePassMessage(string message, float initialValue, float endValue, float fullValue, bool completed) =>
        Toast(toasts => Fill(toasts.CreateBattlePassProgressMessage(), message, initialValue, endValue, fullValue, completed));

    /// <summary>Shows the points of a live event. The bar appears only if the player had some points before.</summary>
    public void ShowLiveEventMessage(LiveEventLook look, string message, string pointsMessage, float initialValue, float endValue, float fullValue, bool completed) => Toast(toasts =>
    {
        var view = toasts.CreateLiveEventProgressionMessage();
        view.Setup(look, message, pointsMessage, showBar: initialValue > 0);
        if (initialValue > 0)
            view.DoFillAnimation(initialValue, endValue, fullValue, completed);
    });

    /// <summary>Destroys all screens, those on top included. A screen that throws meanwhile does not stop the others.</summary>
    public void Destroy()
    {
        Guard.Run(DismissRootViewController);
        CurrentLoadingViewController?.Destroy();
        CurrentLoadingViewController = null;
    }

    public void Dispose() => Destroy();

    /// <summary>Makes a screen that shows already the root screen, until it is gone.</summary>
    internal void Adopt(IViewController root)
    {
        CurrentViewController = root;
        BackKey.Listen(root);
        ((ViewController)root).WhenGone += () =>
        {
            if (CurrentViewController == root)
                CurrentViewController = null;
        };
    }

    private static void Fill(IProgressMessageView view, string message, float initialValue, float endValue, float fullValue, bool completed)
    {
        view.Setup(message);
        view.DoFillAnimation(initialValue, endValue, fullValue, completed);
    }

    private void Toast(Action<IToastViewFactory> show) => show(Assets.Load<ToastViewFactory>()!);
}
