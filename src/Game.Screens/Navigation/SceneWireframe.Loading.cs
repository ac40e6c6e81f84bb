using Game.Platform.Loading;
using Game.Platform.Logs;
using Game.Platform.Texts;
using Game.Screens.Bans;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Navigation;

public sealed partial class SceneWireframe
{
    private const int RetryDelay = 5;

    private readonly OrderedDictionary<string, List<Action>> _errorCallbacks = [];
    private TaskBarrier? _taskBarrier;
    private LoadProgressMap? _loadProgressMap;
    private bool _presentingConnectionError;
    private int _connectionErrorCount;

    /// <summary>The loading screen, while it shows.</summary>
    public ILoadingViewController? CurrentLoadingViewController { get; private set; }

    /// <summary>Covers the screen until everyone who asked for it lets go.</summary>
    public void PresentLoadingView(string requesterId)
    {
        if (CurrentLoadingViewController == null)
        {
            CurrentLoadingViewController = BasicViewControllerFactory.CreateLoadingViewController();
            CurrentLoadingViewController.PresentVcRoot();
            CurrentLoadingViewController.ViewSceneObject!.KeepAcrossScenes();
            BackKey.Listen(CurrentLoadingViewController);
        }

        _taskBarrier ??= new TaskBarrier();
        _taskBarrier.AddTask(requesterId);
    }

    public void DismissLoading(string requesterId)
    {
        CancelConnectionError(requesterId);
        if (_taskBarrier == null || !_taskBarrier.HasTask(requesterId))
            return;

        _taskBarrier.TaskDone(requesterId);
        if (!_taskBarrier.CompletedTasks())
            return;

        if (CurrentLoadingViewController is { } loading)
        {
            CurrentLoadingViewController = null;
            _presentingConnectionError = false;
            loading.DismissWithAnimation(null);
        }

        (_taskBarrier, _loadProgressMap) = (null, null);
    }

    /// <summary>Lets the loading bar follow one more thing.</summary>
    public void AddLoadProgress(ILoadProgress loadProgress)
    {
        if (CurrentLoadingViewController == null)
            return;

        _loadProgressMap ??= new LoadProgressMap();
        _loadProgressMap.AddLoadProgress(loadProgress);
        CurrentLoadingViewController.SetupLoadProgress(_loadProgressMap);
    }

    /// <summary>Tells that the connection failed, once for everyone, and calls them all when the player wants to try again.</summary>
    /// <param name="messageKey">What the player can do about it.</param>
    public void PresentConnectionError(string requesterId, string code, Action errorCallback, string messageKey = "error_connection_message")
    {
        if (!_presentingConnectionError)
            PresentConnectionErrorPopup(code, messageKey);

        if (!_errorCallbacks.TryGetValue(requesterId, out var callbacks))
            _errorCallbacks[requesterId] = callbacks = [];

        callbacks.Add(errorCallback);
    }

    public void CancelConnectionError(string requesterId) => _errorCallbacks.Remove(requesterId);

    /// <summary>After a good connection the next error can be answered at once.</summary>
    public void ResetConnectionErrorTimer() => _connectionErrorCount = 0;

    /// <summary>Tells a player what the server has against him; there may be nothing behind it but the loading screen.</summary>
    /// <param name="read">Runs when he closes a notice that he can close.</param>
    /// <returns>False when there is nothing to tell.</returns>
    public bool PresentBanPopup(AuthenticatePlayerAnswer answer, Action? read = null)
    {
        if (CurrentLoadingViewController == null)
        {
            LogUtils.LogError("<SceneWireframe> PresentBanPopup() with no _loadingViewController");
            return false;
        }

        if (CurrentViewController == null)
            Adopt(CurrentLoadingViewController);

        return new BanController(this, BasicViewControllerFactory, answer.DataPlayer?.Id ?? "", answer.DataPlayer?.Ban) { Read = read }.CheckBans();
    }

    private void PresentConnectionErrorPopup(string code, string messageKey)
    {
        if (CurrentLoadingViewController == null)
        {
            LogUtils.LogError("<SceneWireframe> PresentConnectionErrorPopup() with no _loadingViewController");
            return;
        }

        _presentingConnectionError = true;
        var popup = BasicViewControllerFactory.CreateGenericPopupViewController();
        popup.SetupSingleButtonTimer(
            LocalizationManager.GetLocalizedString("error"),
            LocalizationManager.GetLocalizedString("error_connection"),
            LocalizationManager.GetLocalizedString(messageKey),
            LocalizationManager.GetLocalizedString("try_again"),
            PrimaryButtonType.Blue,
            TryAgain,
            _connectionErrorCount > 0 ? RetryDelay : 0);
        CurrentLoadingViewController.GetTopMostViewController().PresentViewController(popup, triggerExitAnimation: false, triggerPresentAnimation: true, afterEnter: null);
        popup.SetupFinePrint(code);
        _connectionErrorCount++;
    }

    private void TryAgain()
    {
        _presentingConnectionError = false;
        var waiting = _errorCallbacks.Values.SelectMany(static callbacks => callbacks).ToArray();
        _errorCallbacks.Clear();
        foreach (var callback in waiting)
            callback();
    }
}
