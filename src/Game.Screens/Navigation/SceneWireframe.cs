using Game.Platform.Loading;
using Game.Platform.Logs;
using Game.Platform.Preferences;
using Game.Screens.Widgets;

namespace Game.Screens.Navigation;

/// <summary>Keeps the one screen on which all others lie, and everything that may come on top of it at any moment: the loading screen, messages, lost connections.</summary>
public sealed partial class SceneWireframe : IOverlayMessageDisplayer, IDisposable
{
    [Dependency] private partial AssetDatabase Assets { get; }
    [Dependency] private partial PlayerPreferencesVolatile PlayerPreferencesVolatile { get; }
    [Dependency] private partial IBasicViewControllerFactory BasicViewControllerFactory { get; }
    [Dependency] private partial ViewControllerFactory ViewControllerFactory { get; }

    private const string ContentSceneName = "ContentScene";

    public SceneWireframe() => ViewControllerFactory.HasRoom = false;

    /// <summary>The screen on which all others lie.</summary>
    public IViewController? CurrentViewController
    {
        get;
        private set
        {
            field = value;
            ViewControllerFactory.HasRoom = value != null && value != CurrentLoadingViewController;
        }
    }

    /// <summary>What the player sees: the loading screen hides everything else.</summary>
    internal IViewController? VisibleViewController => CurrentLoadingViewController ?? CurrentViewController;

    /// <summary>Before the first screen there is only the loading screen.</summary>
    public bool IsStarting() => CurrentViewController == null;

    /// <summary>Covers the screen until the game has begun and the player is known.</summary>
    public void Start(LoadProgressMap progressMap)
    {
        _loadProgressMap = progressMap;
        PresentLoadingView("starting");
        PresentLoadingView("connection");
    }

    /// <summary>Closes the present root for good, with everything on it, and shows another one.</summary>
    public void PresentRootViewController<T>(T viewController, Action<T>? completion = null) where T : ISceneViewController
    {
        var isFirst = IsStarting();
        DismissRootViewController();

        // What the first screen or a match has prepared is not in use yet, and would have to be loaded again.
        if (!isFirst && !PlayerPreferencesVolatile.InGameplay)
            Assets.ClearCache();

        viewController.PresentVcRoot();
        Adopt(viewController);
        if (viewController.View() is var view && view.Exists())
            Crossing.To(view);

        completion?.Invoke(viewController);
        ViewControllerFactory.CreateNextScheduledViewController();
    }

    /// <summary>Leaves a match, or begins, with the menus.</summary>
    /// <param name="create">Makes the screen on which the menus lie, once there is a scene for it.</param>
    /// <param name="completion">Goes to one of them.</param>
    public void PresentMetagame<T>(Func<T> create, Action<T>? completion = null) where T : ISceneViewController
    {
        PlayerPreferencesVolatile.InGameplay = false;
        var scenes = Runtime.Current.Scenes;
        scenes.SetActive(Framework.RootScene = scenes.Find(ContentSceneName) ?? scenes.Create(ContentSceneName));
        PresentRootViewController(create(), completion);
    }

    /// <summary>Goes into a match, whose scene takes up the screens that come on top of it.</summary>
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

        // A notice on the loading screen made that the root for a while; it goes when nobody loads any more.
        if (root != CurrentLoadingViewController)
            root?.DismissViewController(static left => left.Destroy());
    }

    /// <summary>Whatever screen is there to put a popup on.</summary>
    public IViewController? GetActiveSceneViewController() => CurrentViewController ?? CurrentLoadingViewController;

    /// <summary>Goes back as the back key does, for devices that have something else for it.</summary>
    public void OnBackPressed() => VisibleViewController?.BackViewController();

    public void ShowMessage(string message) => Toast(toasts => toasts.CreateShortMessage().Setup(message));
    public void ShowMessage(string messageKey, ToastMessageType type) => Toast(toasts => toasts.CreateMessage().Setup(messageKey, type));
    public void ShowLocalizedMessage(string message, ToastMessageType type) => Toast(toasts => toasts.CreateMessage().SetupLocalizedMessage(message, type));

    /// <summary>Takes a message away that is no longer true.</summary>
    public static void EndMessage(string messageKey) => ToastView.Withdraw(Localize(messageKey));

    public void ShowMissionMessage(string message, float initialValue, float endValue, float fullValue, bool completed) =>
        Toast(toasts => Fill(toasts.CreateMissionProgressMessage(), message, initialValue, endValue, fullValue, completed));

    public void ShowSagaMapMissionMessage(string message, float initialValue, float endValue, float fullValue, bool completed) =>
        Toast(toasts => Fill(toasts.CreateSagaMapMissionProgressMessage(), message, initialValue, endValue, fullValue, completed));

    public void ShowBattlePassMessage(string message, float initialValue, float endValue, float fullValue, bool completed) =>
        Toast(toasts => Fill(toasts.CreateBattlePassProgressMessage(), message, initialValue, endValue, fullValue, completed));

    /// <summary>A bar shows only for those who had points before.</summary>
    public void ShowLiveEventMessage(LiveEventLook look, string message, string pointsMessage, float initialValue, float endValue, float fullValue, bool completed) => Toast(toasts =>
    {
        var view = toasts.CreateLiveEventProgressionMessage();
        view.Setup(look, message, pointsMessage, showBar: initialValue > 0);
        if (initialValue > 0)
            view.DoFillAnimation(initialValue, endValue, fullValue, completed);
    });

    /// <summary>Takes everything away, also what only comes on top. A screen that fails on its way out stops none of that.</summary>
    public void Destroy()
    {
        Guard.Run(DismissRootViewController);
        CurrentLoadingViewController?.Destroy();
        CurrentLoadingViewController = null;
    }

    public void Dispose() => Destroy();

    /// <summary>Lets others lie on a screen that shows already, until it is gone.</summary>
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
