using System.Globalization;

namespace Game.LiveOps.Popups;

/// <inheritdoc cref="IPopupTool"/>
/// <remarks>Popups come from a service, stay in a folder for the next run, and are shown one by one.</remarks>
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
        add => _scheduler.OnPopupShowSuccess += value;
        remove => _scheduler.OnPopupShowSuccess -= value;
    }

    public event Action<string, string>? OnPopupShowError
    {
        add => _scheduler.OnPopupShowError += value;
        remove => _scheduler.OnPopupShowError -= value;
    }

    /// <summary>Popups wait for a moment in which they may come.</summary>
    public bool HasPendingPopups => _scheduler.HasPendingPopups;

    /// <summary>A popup shows, or is about to.</summary>
    public bool IsShowing => _scheduler.IsBusy;

    [Dependency] private partial AnalyticsEvents Events { get; }

    public void UpdatePopupList(IReadOnlyList<string> popupIds) => _resources.UpdatePopupsToDownload(popupIds);

    public void ShowPopup(string popupId, string? impression)
    {
        Events.SendEvent("popuptool:impression-requested", ("popup_id", popupId), ("impression", impression));
        _scheduler.ShowPopup(popupId, impression);
    }

    public bool IsPopupDownloaded(string popupId) => _resources.IsResourcesAvailable(popupId);

    /// <summary>Shows the next popup that waits, if one may come now.</summary>
    public void RetryPopups() => _scheduler.RetryPopups();

    /// <summary>Ends the popup that shows, as if the player had closed it.</summary>
    public void ClosePopup() => _config.WebViewController.Dispose();

    public void Dispose()
    {
        _end.Cancel();
        _resources.Dispose();
        _scheduler.Dispose();
    }

    private string FindLanguage() => _config.GetCurrentLanguageId() is { Length: > 0 } language ? language : "en";

    private void Announce(IPopupData popup, int waiting)
    {
        Retry().Forget();
        if (waiting > 0)
            return;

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
