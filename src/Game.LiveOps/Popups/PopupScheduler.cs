using System.Globalization;

namespace Game.LiveOps.Popups;

/// <summary>Shows one popup at a time, and queues the others.</summary>
public sealed partial class PopupScheduler : IDisposable
{
    private const int MaxWaitingPopups = 100;
    private const double SecondsBetweenPopups = 0.5;

    /// <summary>The timeout for a page that neither loads nor fails.</summary>
    private const double MostSecondsOfLoading = 30;

    private readonly PTConfig _config;
    private readonly IWebViewController _view;
    private readonly IResourcesManager _resources;

    /// <summary>The ids of the queued popups, with the time at which they were queued.</summary>
    private readonly OrderedDictionary<string, double> _waiting = [];

    /// <summary>The controller that uses the view, from the first attempt to load
    /// its page until the popup has ended; null if the view is free.</summary>
    private IPopupController? _current;

    /// <summary>The latest popup that was loaded but not shown yet. Prevents endless attempts after failures.</summary>
    private string _lastPopupIdToBeShown = "";

    /// <summary>The number of page loads. Each load restarts the timeout.</summary>
    private int _loads;
    private bool _isDisposed;

    public PopupScheduler(PTConfig config, IResourcesManager resources)
    {
        (_config, _view, _resources) = (config, config.WebViewController, resources);
        _resources.OnResourceErrorDownload += GiveUp;
    }

    public event Action<string>? OnPopupShowSuccess;
    public event Action<string, string>? OnPopupShowError;
    public event Action<string>? OnPopupDismissed;

    public bool HasPendingPopups => _waiting.Count > 0;

    /// <summary>True if a popup is visible or loading. False while a popup without a page has not ended yet, as it covers nothing.</summary>
    public bool IsBusy => _current is { } popup && (!popup.IsLoaded || popup.IsPopupVisible);

    [Dependency] private partial AnalyticsEvents Events { get; }

    private static double Now => Runtime.Current.Time.Now;

    /// <summary>Shows a popup now, or queues it.</summary>
    public void ShowPopup(string popupId, string? impression)
    {
        _resources.FollowLanguage();

        // The pause after a popup does not apply to one that the player waits for.
        if (_current is { } last && !IsBusy && _config.IsPopupAwaited())
            End(last);

        if (!MayShow(popupId))
        {
            Events.SendEvent("popuptool:show-popups-disabled", ("reason", "disabled-popup-by-game"), ("popup_id", popupId), ("added_to_waiting_queue", _waiting.ContainsKey(popupId) ? "true" : "false"), ("impression", impression));
            TellError(popupId, "disabled-popup-by-game");
        }
        else if (popupId.Length == 0)
        {
            TellFailed(popupId, "null-popupid");
            TellError(popupId, "null-popupid");
        }
        else if (!_resources.IsPopupIdOnList(popupId))
        {
            _config.Logger.LogWarning($"[PopupTool] Incorrect popupId: {popupId}, it should be requested in UpdatePopupList.");
            TellFailed(popupId, "unknown-popup-id");
            TellError(popupId, "invalid-popupid");
        }
        else if (!_resources.IsResourcesAvailable(popupId))
        {
            TellFailed(popupId, "popup-not-initialized", isWaiting: true);
            EnqueueRequestToShowPopup(popupId, impression);
        }
        else if (_current?.PopupData.Id == popupId)
        {
            Events.SendEvent("popuptool:show-popups-failed", ("reason", "popup-already-visible"), ("popup_id", popupId), ("impression", impression));
        }
        else if (_current != null || (_waiting.Count > 0 && !_config.IsPopupAwaited()))
        {
            EnqueueRequestToShowPopup(popupId, impression);
            RetryPopups();
        }
        else
        {
            Load(popupId);
        }
    }

    public void EnqueueRequestToShowPopup(string popupId, string? impression = null)
    {
        if (_waiting.ContainsKey(popupId))
        {
            Refuse("popup-already-visible-and-duplicated-id-in-queue");
        }
        else if (_waiting.Count >= MaxWaitingPopups)
        {
            Refuse("popup-already-visible-and-max-queue");
        }
        else
        {
            _waiting.Add(popupId, Now);
            Events.SendEvent("popuptool:show-popups-enqueued", ("popup_id", popupId), ("impression", impression));
        }

        void Refuse(string reason)
        {
            TellFailed(popupId, reason);
            TellError(popupId, reason);
        }
    }

    /// <summary>Shows the next queued popup, if the view is free.</summary>
    public void RetryPopups()
    {
        _resources.FollowLanguage();
        if (_current != null || _waiting.Keys.FirstOrDefault(_resources.IsResourcesAvailable) is not { } next)
            return;

        _waiting.Remove(next, out var since);
        Events.SendEvent("popuptool:show-popups-dequeued", ("popup_id", next), ("queue_time", (Now - since).ToString("0.00000", CultureInfo.InvariantCulture)));
        Later(SecondsBetweenPopups, () => Load(next));
    }

    public void Dispose()
    {
        _isDisposed = true;
        _resources.OnResourceErrorDownload -= GiveUp;
        _current?.Dispose();
        _view.Dispose();
    }

    private void Load(string popupId)
    {
        _resources.FollowLanguage();
        if (popupId == _lastPopupIdToBeShown)
        {
            TellFailed(popupId, "same-popup-requested");
            TellError(popupId, "same-popup-requested");
        }
        else if (_current != null || _resources.FindPopup(popupId) is not { } popup)
        {
            EnqueueRequestToShowPopup(popupId);
        }
        else if (!MayShow(popupId))
        {
            TellNotLoaded(popupId, "disabled-popup-by-game", isWaiting: true);
        }
        else if (popup.Category != PopupCategories.Announcements && _config.PopupOfferExecutor == null)
        {
            _config.Logger.LogError("[PopupTool] configuration error: you should pass an offer executor to PTConfig if the popup is an offer and not a simple announcement.");
            TellNotLoaded(popupId, "null-offer-executor", isWaiting: false);
            RetryPopups();
        }
        else
        {
            _lastPopupIdToBeShown = popupId;
            Load(popup.Controller ?? Listen(popup.CreateController(_view, _resources, _config.PopupOfferExecutor, _config.Logger)));
        }
    }

    private void Load(IPopupController controller)
    {
        _current = controller;
        var load = ++_loads;
        controller.Load();
        Later(MostSecondsOfLoading, () =>
        {
            if (load == _loads && _current == controller && !controller.IsLoaded)
                Fail(controller, "page-failed-to-load");
        });
    }

    private IPopupController Listen(IPopupController controller)
    {
        controller.DelayToClose = _config.DelayToClose;
        controller.DelayToCloseAfterCTA = _config.DelayToCloseAfterCTA;
        controller.OnLoad += () => Show(controller);
        controller.OnHide += () => End(controller);
        controller.OnError += reason => Fail(controller, reason);
        controller.OnProcessHalted += () => SetAside(controller);
        controller.OnRequestedToBeProcessed += () => Resume(controller.PopupData.Id);
        controller.OnExecuteAction += action =>
        {
            if (!_isDisposed)
                _config.CallToAction?.ExecutePopupAction(action);
        };
        return controller;
    }

    /// <summary>Shows the loaded page. Asks the game again whether this is
    /// possible, as a match may have begun since the popup was requested.</summary>
    private void Show(IPopupController controller)
    {
        if (_current != controller)
            return;

        var id = controller.PopupData.Id;
        Events.SendEvent("popuptool:load-popup-success", ("popup_id", id));
        if (!MayShow(id))
        {
            Release(controller);
            controller.PopupData.ResetController();
            TellNotLoaded(id, "disabled-popup-by-game", isWaiting: true);
            TellError(id, "disabled-popup-by-game");
            return;
        }

        controller.Show();
        if (!controller.IsPopupVisible)
        {
            Fail(controller, "nothing-to-show");
            return;
        }

        _lastPopupIdToBeShown = "";
        Events.SendEvent("popuptool:show-popups-success", ("popup_id", id), ("impression", null));
        if (OnPopupShowSuccess == null)
            return;

        OnPopupShowSuccess(id);
        Events.SendEvent("popuptool:show-popups-success-callback-invoked", ("popup_id", id));
    }

    private void Fail(IPopupController controller, string reason)
    {
        if (_isDisposed)
            return;

        var id = controller.PopupData.Id;
        _config.Logger.LogWarning($"[PopupTool] Error when showing popup {id}: {reason}");
        TellFailed(id, reason);
        End(controller);
        TellError(id, reason);
    }

    private void End(IPopupController controller)
    {
        var popup = controller.PopupData;
        if (_isDisposed || popup.Controller != controller)
            return;

        Release(controller);
        popup.ResetController();
        OnPopupDismissed?.Invoke(popup.Id);

        // If the popup was requested again in the meantime, the player has just seen it.
        _waiting.Remove(popup.Id);
        RetryPopups();
    }

    /// <summary>Releases the view while the popup waits for the shop, so that others can be shown.</summary>
    private void SetAside(IPopupController controller)
    {
        _lastPopupIdToBeShown = "";
        Release(controller);
        RetryPopups();
    }

    private void Resume(string popupId) => Later(SecondsBetweenPopups, () =>
    {
        if (_lastPopupIdToBeShown == popupId)
            _lastPopupIdToBeShown = "";

        Load(popupId);
    });

    private void Release(IPopupController controller)
    {
        controller.Dispose();
        if (_current != controller)
            return;

        _current = null;
        _view.Dispose();
    }

    /// <summary>Asks the game whether a popup may be shown now. If not, the popup is queued.</summary>
    private bool MayShow(string popupId)
    {
        if (_config.MayShowPopups())
            return true;

        _config.Logger.LogInfo($"[PopupTool] popup {popupId} blocked by the game!");
        _lastPopupIdToBeShown = "";

        // Do not queue unknown popups: they would never be shown, and the home screen would wait for them forever.
        if (_resources.IsPopupIdOnList(popupId) && !_waiting.ContainsKey(popupId))
            EnqueueRequestToShowPopup(popupId);

        return false;
    }

    /// <summary>Removes a popup that could not be downloaded from the queue.</summary>
    private void GiveUp(string popupId, string reason)
    {
        if (_waiting.Remove(popupId))
            TellError(popupId, "resources-not-available");
    }

    private void Later(double seconds, Action action) => RunLater(seconds, action).Forget();

    private async Task RunLater(double seconds, Action action)
    {
        await GameTask.Delay(seconds);
        if (!_isDisposed)
            action();
    }

    private void TellError(string popupId, string reason)
    {
        if (OnPopupShowError == null)
            return;

        OnPopupShowError(popupId, reason);
        Events.SendEvent("popuptool:show-popups-failed-callback-invoked", ("reason", reason), ("popup_id", popupId));
    }

    private void TellFailed(string popupId, string reason, bool isWaiting = false) =>
        Events.SendEvent("popuptool:show-popups-failed", ("reason", reason), ("popup_id", popupId), ("reload_triggered", "false"), ("added_to_waiting_queue", isWaiting ? "true" : "false"));

    private void TellNotLoaded(string popupId, string reason, bool isWaiting) =>
        Events.SendEvent("popuptool:load-popup-failed", ("reason", reason), ("popup_id", popupId), ("added_to_waiting_queue", isWaiting ? "true" : "false"));
}
