/*
 * Offers the game one entry point for popups and leaves the work to two objects it creates: a
 * resource manager, which obtains the popups, and a scheduler, which decides what is shown and
 * when. A request goes straight to the scheduler, which queues it if the resources are not there
 * yet. Each finished download comes back through Announce, which prompts the scheduler to look at
 * its queue again after a pause. Both objects share the configuration and live until Dispose.
 */
using System.Globalization;

namespace Game.LiveOps.Popups;

/// <inheritdoc cref="IPopupTool"/>
/// <remarks>Popups are downloaded from a service, stored for the next start, and shown one by one.</remarks>
public sealed partial class PopupTool : IPopupTool, IDisposable
{
    private const double SecondsBeforeRetry = 1;
    private const double BytesPerMegabyte = 1 << 20;

    private readonly PTConfig _config;
    private readonly ResourceManager _resources;
    private readonly PopupScheduler _scheduler;
    private readonly CancellationTokenSource _end = new();

    public PopupTool(PTConfig config, IApiClient? service = null)
    {
        _config = config;
        Events.CurrentChosenRenderer = config.WebViewController.GetType().Name;
        _resources = new ResourceManager(config.Logger, FindLanguage, config.ResourcesFolder, service ?? new ApiClient(config.ApiUrl, config.PlayerId, config.GameId), config.ClearCache);
        _resources.OnResourceDownloaded += Announce;
        _scheduler = new PopupScheduler(config, _resources);
        Events.SendEvent("popuptool:sdk-initialized");
    }

    public event Action<string>? OnPopupShowSuccess
    {
        // Handlers are kept by the scheduler, which raises the event, so this class has nothing to
        // forward.
        add => _scheduler.OnPopupShowSuccess += value;
        remove => _scheduler.OnPopupShowSuccess -= value;
    }

    public event Action<string, string>? OnPopupShowError
    {
        add => _scheduler.OnPopupShowError += value;
        remove => _scheduler.OnPopupShowError -= value;
    }

    /// <summary>True if popups are waiting to be shown.</summary>
    public bool HasPendingPopups => _scheduler.HasPendingPopups;

    /// <summary>True if a popup is visible or loading.</summary>
    public bool IsShowing => _scheduler.IsBusy;

    [Dependency] private partial AnalyticsEvents Events { get; }

    public void UpdatePopupList(IReadOnlyList<string> popupIds) => _resources.UpdatePopupsToDownload(popupIds);

    public void ShowPopup(string popupId, string? impression)
    {
        // Sent before the scheduler decides, so requests that are then refused or queued are
        // counted too.
        Events.SendEvent("popuptool:impression-requested", ("popup_id", popupId), ("impression", impression));
        _scheduler.ShowPopup(popupId, impression);
    }

    public bool IsPopupDownloaded(string popupId) => _resources.IsResourcesAvailable(popupId);

    /// <summary>Shows the next queued popup, if the game allows it now.</summary>
    public void RetryPopups() => _scheduler.RetryPopups();

    /// <summary>Closes the visible popup, as if the player had done so.</summary>
    public void ClosePopup() => _config.WebViewController.Dispose();

    public void Dispose()
    {
        // Comes first, so that a retry still in its pause does not reach the scheduler after it is
        // disposed.
        _end.Cancel();
        _resources.Dispose();
        _scheduler.Dispose();
    }

    /// <summary>
    /// Null and empty both lead to English.
    /// </summary>
    private string FindLanguage() => _config.GetCurrentLanguageId() is { Length: > 0 } language ? language : "en";

    private void Announce(IPopupData popup, int waiting)
    {
        // Runs for each download, before the check below, so a queued popup need not wait for the
        // rest.
        Retry().Forget();
        if (waiting > 0)
            return;

        // Divides as double: 1,572,864 bytes are reported as 1.50000.
        Events.SendEvent("popuptool:cache-size", ("cache_size_mb", (_resources.CalculateCacheSize() / BytesPerMegabyte).ToString("0.00000", CultureInfo.InvariantCulture)));
        Events.SendEvent("popuptool:get-popups-success");
        _config.OnReady?.Invoke();
    }

    private async Task Retry()
    {
        if (!await GameTask.Delay(SecondsBeforeRetry, cancellation: _end.Token).OrCanceled())
            _scheduler.RetryPopups();
    }
}
