using Game.Platform.Loading;
using Game.Platform.Logs;
using Game.Screens.Widgets;

namespace Game.Screens.Navigation;

public sealed partial class SceneWireframe
{
    private const int RetryDelay = 5;

    private readonly OrderedDictionary<string, List<Action>> _errorCallbacks = [];
    private TaskBarrier? _taskBarrier;
    private LoadProgressMap? _loadProgressMap;
    private GenericPopupViewController? _connectionError;
    private int _connectionErrorCount;

    /// <summary>The loading screen, while it shows.</summary>
    public ILoadingViewController? CurrentLoadingViewController { get; private set; }

    /// <summary>Shows the loading screen until every requester has dismissed it.</summary>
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
            _connectionError = null;
            loading.DismissWithAnimation(null);
        }

        (_taskBarrier, _loadProgressMap) = (null, null);
    }

    /// <summary>Adds a progress to those that the loading bar follows.</summary>
    public void AddLoadProgress(ILoadProgress loadProgress)
    {
        if (CurrentLoadingViewController == null)
            return;

        _loadProgressMap ??= new LoadProgressMap();
        _loadProgressMap.AddLoadProgress(loadProgress);
        CurrentLoadingViewController.SetupLoadProgress(_loadProgressMap);
    }

    /// <summary>Shows one message for all failed connections. When the player wants to try again, all callbacks run.</summary>
    /// <param name="message">The text that says what the player can do. By default, it asks him to check his connection.</param>
    public void PresentConnectionError(string requesterId, string code, Action errorCallback, string? message = null)
    {
        message ??= Localize("error_connection_message");
        if (_connectionError is { } complaint)
            (complaint.Description, complaint.FinePrint) = (message, code);
        else
            PresentConnectionErrorPopup(code, message);

        if (!_errorCallbacks.TryGetValue(requesterId, out var callbacks))
            _errorCallbacks[requesterId] = callbacks = [];

        callbacks.Add(errorCallback);
    }

    /// <summary>Withdraws the callback of a requester. The message closes with the last one.</summary>
    public void CancelConnectionError(string requesterId)
    {
        if (!_errorCallbacks.Remove(requesterId) || _errorCallbacks.Count > 0 || _connectionError is not { } complaint)
            return;

        _connectionError = null;
        complaint.DismissViewController(static left => left.Destroy());
    }

    /// <summary>Resets the waiting time after a good connection, so that the player can answer the next error at once.</summary>
    public void ResetConnectionErrorTimer() => _connectionErrorCount = 0;

    private void PresentConnectionErrorPopup(string code, string message)
    {
        if (CurrentLoadingViewController == null)
        {
            LogUtils.LogError("<SceneWireframe> PresentConnectionErrorPopup() with no _loadingViewController");
            return;
        }

        var popup = _connectionError = BasicViewControllerFactory.CreateGenericPopupViewController();
        (popup.Heading, popup.DescriptionTitle, popup.Description) = (Localize("error"), Localize("error_connection"), message);
        (popup.FinePrint, popup.CanBeClosed) = (code, false);
        popup.Right = new PopupButton("try_again", Pressed: TryAgain) { OpensAfter = _connectionErrorCount > 0 ? RetryDelay : 0 };
        CurrentLoadingViewController.GetTopMostViewController().PresentViewController(popup, triggerExitAnimation: false, triggerPresentAnimation: true, afterEnter: null);
        _connectionErrorCount++;
    }

    private void TryAgain()
    {
        _connectionError = null;
        var waiting = _errorCallbacks.Values.SelectMany(static callbacks => callbacks).ToArray();
        _errorCallbacks.Clear();
        foreach (var callback in waiting)
            Guard.Run(callback);
    }
}
