using System.Text;
using Game.Platform.Logs;

namespace Game.LiveOps.Popups;

/// <summary>Turns ids into complete popups, one after the other: from their folders, or else from the service.</summary>
internal sealed partial class DownloadPopupsWorker(string root, Func<string> getLanguage, IApiClient service, ILogger logger) : IDisposable
{
    private const double SecondsAfterDownload = 0.5;
    private const double MostSeconds = 30;
    private const int MostImages = 20;
    private const int MostBytesOfPage = 1 << 18;

    /// <summary>Of all popups together: a server that has more wants to fill the disk.</summary>
    private const long MostBytesOfAll = 256 << 20;

    private readonly Queue<string> _queue = [];
    private readonly CancellationTokenSource _end = new();
    private bool _isWorking;

    [Dependency] private partial AnalyticsEvents Events { get; }

    public event Action<DownloadedPopup>? Downloaded;
    public event Action<string, Exception?>? Failed;

    public int WaitingCount => _queue.Count;

    public void Enqueue(string popupId)
    {
        if (!_queue.Contains(popupId))
            _queue.Enqueue(popupId);

        if (!_isWorking)
            Work().Forget();
    }

    public void Dispose() => _end.Cancel();

    private async Task Work()
    {
        _isWorking = true;
        while (_queue.TryDequeue(out var popupId))
        {
            var language = getLanguage();
            Exception? fault = null;
            DownloadedPopup? popup = null;
            try
            {
                popup = await Fetch(popupId, language);
            }
            catch (Exception exception)
            {
                // Whatever is wrong with this one, the others want to come.
                fault = exception;
            }

            if (_end.IsCancellationRequested)
                return;

            // The player has chosen another language meanwhile.
            if (language != getLanguage())
                Enqueue(popupId);
            else if (popup != null)
                Downloaded?.Invoke(popup);
            else
                Failed?.Invoke(popupId, fault);
        }

        _isWorking = false;
    }

    /// <returns>None for a popup that this game cannot show.</returns>
    private async Task<DownloadedPopup?> Fetch(string popupId, string language)
    {
        if (!PopupFolder.IsPlainName(popupId))
            throw new InvalidDataException($"\"{popupId}\" names no popup");

        var folder = new PopupFolder(root, popupId);
        var kept = await Task.Run(folder.Read) is { } stored && stored.Service == service.Name ? stored : null;
        if (kept?.Language != language)
        {
            try
            {
                return await Download(popupId, folder, language);
            }
            catch (ApiException exception) when (kept != null)
            {
                logger.LogWarning($"[PopupTool] popup {popupId} stays in another language: {exception.Message}");
            }
        }

        await GameTask.NextFrame();
        return Describe(kept!.Popup);
    }

    private async Task<DownloadedPopup?> Download(string popupId, PopupFolder folder, string language)
    {
        var due = Runtime.Current.Time.RealNow + MostSeconds;
        if (await Ask(popupId, language) is not { } record || PopupCategories.CreatePopupDataObject(record) is not { } popup)
            return null;

        if (popup.Images.Count > MostImages || Encoding.UTF8.GetByteCount(popup.Html) > MostBytesOfPage)
            throw new InvalidDataException("The popup is too large");

        await Task.Run(() =>
        {
            MakeRoom();
            folder.Begin(new StoredPopup(record, language, service.Name));
        });
        if (!await DownloadImages(popup, folder, due))
            throw new InvalidDataException($"Error while downloading resources of popup {popupId}");

        var downloaded = Describe(record)!;
        await Task.Run(() =>
        {
            folder.WritePage(downloaded.CreatePage());
            folder.Finish();
        });
        await GameTask.Delay(SecondsAfterDownload);
        return downloaded;
    }

    /// <summary>Deletes what other services have left behind, if there is too much: it is not shown here, and would keep out what is.</summary>
    /// <exception cref="InvalidDataException">This service wants to fill the disk.</exception>
    private void MakeRoom()
    {
        if (IsTooLarge())
        {
            foreach (var path in Directory.GetDirectories(root).Where(path => new PopupFolder(root, Path.GetFileName(path)).Read()?.Service != service.Name))
                Directory.Delete(path, recursive: true);
        }

        if (IsTooLarge())
            throw new InvalidDataException("All popups together are too large");

        bool IsTooLarge() => Directory.Exists(root) && new DirectoryInfo(root).EnumerateFiles("*", SearchOption.AllDirectories).Sum(static file => file.Length) > MostBytesOfAll;
    }

    private async Task<PopupJsonData?> Ask(string popupId, string language)
    {
        Events.SendEvent("popuptool:popup-download-request", ("list_popup_id", popupId));
        try
        {
            return (await service.GetPopupsById([popupId], language)).FirstOrDefault(popup => popup.Id == popupId);
        }
        catch (ApiException exception)
        {
            logger.LogError($"[PopupTool] Could not fetch popups from Popup Tool API: {exception.Message}");
            Events.SendEvent("popuptool:popup-download-request-failed", ("status_code", $"{exception.StatusCode}"), ("error", exception.Message), ("exception", exception.InnerException?.ToString()));
            throw;
        }
    }

    /// <summary>Goes on after a failure, so that less is missing at the next start.</summary>
    private async Task<bool> DownloadImages(IPopupData popup, PopupFolder folder, double due)
    {
        var isComplete = true;
        foreach (var image in popup.Images)
        {
            var fault = folder.FindImagePath(image) switch
            {
                null => "no name for a file",
                _ when Runtime.Current.Time.RealNow > due => "timeout",
                var path => File.Exists(path) ? null : await service.DownloadImage(image.ImageUrl, path),
            };
            if (fault == null)
                continue;

            isComplete = false;
            Events.SendEvent("popuptool:image-download-failed", ("image_url", image.ImageUrl), ("image_key", image.ImageKey), ("popup_id", popup.Id), ("reason", fault));
        }

        return isComplete;
    }

    private static DownloadedPopup? Describe(PopupJsonData record) => PopupCategories.CreatePopupDataObject(record) is { } popup ? new DownloadedPopup(popup) : null;
}
