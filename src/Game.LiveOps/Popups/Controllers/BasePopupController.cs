using System.Globalization;
using Game.Platform.Logs;
using Game.Platform.Threads;

namespace Game.LiveOps.Popups;

/// <summary>The common behaviour of all popups: loads, shows and closes the page, and handles taps in it.</summary>
/// <remarks>All controllers share one view. Each uses it only between <see
/// cref="Attach"/> and <see cref="Dispose"/>, and closes exactly once.</remarks>
public abstract partial class BasePopupController(IPopupData popupData, IWebViewController view, IResourcesManager resources, ILogger logger) : IPopupController
{
    private const float SecondsBeforeAction = 0.1f;

    private bool _isAttached;
    private bool _isOver;
    private double? _shownAt;

    public event Action? OnShow;
    public event Action? OnHide;
    public event Action? OnLoad;
    public event Action<string>? OnError;
    public event Action? OnRequestedToBeProcessed;
    public event Action? OnProcessHalted;
    public event Action<PopupAction>? OnExecuteAction;

    public IPopupData PopupData => popupData;
    public bool IsPopupVisible => _isAttached && !_isOver && view.CheckVisibility();
    public bool IsAlreadyInitialized { get; private set; }
    public bool IsLoaded { get; private set; }
    public float DelayToClose { get; set; }
    public float DelayToCloseAfterCTA { get; set; }

    [Dependency] protected partial AnalyticsEvents Events { get; }

    protected string Id => popupData.Id;
    protected IWebViewController View => view;
    protected IResourcesManager Resources => resources;
    protected ILogger Logger => logger;
    protected bool IsAttached => _isAttached;

    public virtual void Load() => IsAlreadyInitialized = true;

    public void Show()
    {
        if (IsPopupVisible || !view.IsInitialized())
        {
            Events.SendEvent("popuptool:show-popups-failed", ("reason", IsPopupVisible ? "popup-already-visible" : "null-webview-instance"), ("popup_id", Id));
            return;
        }

        view.Show();
        _shownAt = Runtime.Current.Time.UnscaledNow;
        OnShow?.Invoke();
    }

    public void Dispose()
    {
        if (!_isAttached)
            return;

        _isAttached = false;
        view.OnMessageReceived -= Answer;
        view.OnExternalCloseCalled -= Leave;
        view.OnPageFailedToLoad -= FailPage;
        view.OnPageLoaded -= EnterPage;
        view.OnWebViewDisposed -= LosePage;
    }

    protected void Attach()
    {
        if (_isAttached)
            return;

        _isAttached = true;
        view.OnMessageReceived += Answer;
        view.OnExternalCloseCalled += Leave;
        view.OnPageFailedToLoad += FailPage;
        view.OnPageLoaded += EnterPage;
        view.OnWebViewDisposed += LosePage;
    }

    /// <summary>Loads the popup's page into the view.</summary>
    protected void LoadPage()
    {
        IsLoaded = false;
        if (resources.IsResourcesAvailable(Id))
            view.Load(resources.GetPopupHtmlPath(Id), popupData);
        else
            FailWithoutResources();
    }

    protected void FailWithoutResources()
    {
        logger.LogError("[PopupTool] error when trying to show popup: resources are not available.");
        Events.SendEvent("popuptool:load-popup-failed", ("reason", "resources-not-available"), ("popup_id", Id));
        Fail("resources-not-available");
    }

    /// <summary>Called when the page is loaded, before it is shown.</summary>
    protected virtual void PreparePage()
    {
    }

    protected abstract void FailPage(string error);

    /// <summary>Handles messages that only some kinds of popups know. Returns false if the message is unknown.</summary>
    protected virtual bool TryAnswer(WebViewMessage message) => false;

    protected void Fail(string reason) => OnError?.Invoke(reason);

    /// <summary>Reports that the page cannot be shown. It is downloaded again at the next start.</summary>
    protected void FailForGood(string error)
    {
        resources.Distrust(Id);
        Fail(error.Length > 0 ? error : "page-failed-to-load");
    }

    /// <summary>Releases the view, so that other popups can be shown until <see cref="AskForView"/> is called.</summary>
    protected void LendView() => OnProcessHalted?.Invoke();

    protected void AskForView() => OnRequestedToBeProcessed?.Invoke();

    /// <summary>Hides the page, and ends the popup after a delay.</summary>
    protected void Close(float? seconds = null)
    {
        if (_isOver)
            return;

        if (IsPopupVisible)
            view.Hide();

        _isOver = true;
        MainThreadDispatcher.DispatchAfter(seconds ?? DelayToClose, () => OnHide?.Invoke());
    }

    /// <summary>Handles the loaded page. Views may report it more than once.</summary>
    private void EnterPage()
    {
        if (IsLoaded)
            return;

        IsLoaded = true;
        PreparePage();
        OnLoad?.Invoke();
    }

    private void Leave()
    {
        TellDismissed("dismissed-by-external-close", null);
        Close();
    }

    /// <summary>Handles a page that was removed from outside, for example because a match has begun.</summary>
    private void LosePage()
    {
        if (_shownAt != null)
        {
            Close();
            return;
        }

        // The player has not seen the popup yet, so it is shown later.
        LendView();
        AskForView();
    }

    private void Answer(WebViewMessage message)
    {
        if (!IsPopupVisible)
        {
            TellFailed("called-popup-not-visible", message);
            return;
        }

        var duration = Math.Floor((Runtime.Current.Time.UnscaledNow - _shownAt ?? 0) * 1000).ToString("0.000", CultureInfo.InvariantCulture);
        if (Messaging.IsLink(message))
        {
            Close();
            WebPage.Open(message.Address);
            TellFollowed(message, duration);
        }
        else if (!Messaging.IsValidMessage(message))
        {
            Close();
            TellFailed("invalid scheme", message);
            TellDismissed("dismissed-by-cta", duration);
        }
        else if (Messaging.IsCloseMessage(message))
        {
            Close();
            TellDismissed("dismissed-by-close-button", duration);
        }
        else if (!TryAnswer(message))
        {
            Act(message, duration).Forget();
        }
    }

    /// <summary>Closes the page, and then executes the action that the player has chosen in it.</summary>
    private async Task Act(WebViewMessage message, string duration)
    {
        _isOver = true;
        view.Dispose();
        await GameTask.Delay(SecondsBeforeAction);
        TellFollowed(message, duration);
        Guard.Raise(OnExecuteAction, new PopupAction(message.Path, message.Args, message.Scheme));
        if (DelayToCloseAfterCTA > 0)
            await GameTask.Delay(DelayToCloseAfterCTA);

        OnHide?.Invoke();
    }

    private void TellFollowed(WebViewMessage message, string duration)
    {
        Events.SendEvent("popuptool:cta-popups-success", ("popup_id", Id), ("scheme", message.Scheme), ("path", message.Path));
        TellDismissed("dismissed-by-cta", duration);
    }

    private void TellFailed(string reason, WebViewMessage message) =>
        Events.SendEvent("popuptool:cta-popups-failed", ("popup_id", Id), ("reason", reason), ("scheme", message.Scheme), ("path", message.Path));

    private void TellDismissed(string reason, string? duration)
    {
        if (duration == null)
            Events.SendEvent("popuptool:popup-dismissed", ("popup_id", Id), ("reason", reason));
        else
            Events.SendEvent("popuptool:popup-dismissed", ("popup_id", Id), ("reason", reason), ("impression_duration", duration));
    }
}
