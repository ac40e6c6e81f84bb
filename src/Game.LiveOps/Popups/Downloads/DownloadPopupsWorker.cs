/*
 * Loads requested popups one at a time in a single loop and raises Downloaded or Failed with the
 * outcome. Enqueue starts Work if it is not running; Work passes each id to Fetch, which uses a
 * complete folder of the same service and language or else calls Download. Download asks the
 * service, stores the description, then the pictures and the page, and writes the completion mark
 * last, so that an interrupted download does not count as complete. The queue and _isWorking have
 * no locks, so Enqueue must be called on the thread on which Work resumes.
 */
using System.Text;
using Game.Platform.Logs;

namespace Game.LiveOps.Popups;

/// <summary>Loads popups by their ids, one after the other: from the disk if they are complete there, else from the service.</summary>
internal sealed partial class DownloadPopupsWorker(string root, Func<string> getLanguage, IApiClient service, ILogger logger) : IDisposable
{
    private const double SecondsAfterDownload = 0.5;
    private const double MaxSecondsOfPopup = 30;
    private const int MostImages = 20;
    private const int MostBytesOfPage = 1 << 18;

    /// <summary>The maximum size of all popups together, so that a server cannot fill the disk.</summary>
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
        // An id leaves the queue when its load begins, so a request during that load queues it a
        // second time.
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
                // One faulty popup must not prevent the others from being loaded.
                fault = exception;
            }

            // After Dispose, the running load still ends, but neither event is raised. _isWorking
            // stays true, so a later Enqueue starts no new loop.
            if (_end.IsCancellationRequested)
                return;

            // The player has changed the language during the download, so load the popup again.
            if (language != getLanguage())
                Enqueue(popupId);
            else if (popup != null)
                Guard.Raise(Downloaded, popup);
            else
                Guard.Run(() => Failed?.Invoke(popupId, fault));
        }

        _isWorking = false;
    }

    /// <returns>Null if this game cannot show the popup.</returns>
    private async Task<DownloadedPopup?> Fetch(string popupId, string language)
    {
        if (!PopupFolder.IsPlainName(popupId))
            throw new InvalidDataException($"\"{popupId}\" names no popup");

        var folder = new PopupFolder(root, popupId);
        // A copy from another service counts as absent, even if its language is right.
        var kept = await Task.Run(folder.Read) is { } stored && stored.Service == service.Name ? stored : null;
        if (kept?.Language != language)
        {
            try
            {
                // The service is asked before the folder is touched, so a failed request leaves
                // the copy in the other language intact to fall back on. Without a copy, the
                // exception goes on to Work, hence kept is not null below.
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
        // The limit includes the request for the description and is checked before each picture,
        // not during one: with a start at 100, a picture begun at 129 may end after 130, but the
        // next one is a timeout.
        var due = Runtime.Current.Time.RealNow + MaxSecondsOfPopup;
        if (await Ask(popupId, language) is not { } record || PopupCategories.CreatePopupDataObject(record) is not { } popup)
            return null;

        // Exactly 20 pictures and 262,144 bytes of UTF-8 still pass.
        if (popup.Images.Count > MostImages || Encoding.UTF8.GetByteCount(popup.Html) > MostBytesOfPage)
            throw new InvalidDataException("The popup is too large");

        await Task.Run(() =>
        {
            MakeRoom();
            // Keeps the pictures of an earlier attempt only if record, language and service are
            // all identical; otherwise the folder is deleted with its completion mark.
            folder.Begin(new StoredPopup(record, language, service.Name));
        });
        // Throwing here skips Finish, so the popup stays incomplete and a later attempt can reuse
        // the pictures that did arrive.
        if (!await DownloadImages(popup, folder, due))
            throw new InvalidDataException($"Error while downloading resources of popup {popupId}");

        var downloaded = Describe(record)!;
        await Task.Run(() =>
        {
            folder.WritePage(downloaded.CreatePage());
            folder.Finish();
        });
        // Work awaits this pause too, so the next popup starts at least half a second later.
        // Popups from the disk skip it.
        await GameTask.Delay(SecondsAfterDownload);
        return downloaded;
    }

    /// <summary>If all popups together are too large, deletes those of other services. They are not shown at present.</summary>
    /// <exception cref="InvalidDataException">The popups of this service alone are too large.</exception>
    private void MakeRoom()
    {
        if (IsTooLarge())
        {
            // Read returns null for an incomplete folder, so if the service has a name, its own
            // interrupted downloads are deleted as well.
            foreach (var path in Directory.GetDirectories(root).Where(path => new PopupFolder(root, Path.GetFileName(path)).Read()?.Service != service.Name))
                Directory.Delete(path, recursive: true);
        }

        if (IsTooLarge())
            throw new InvalidDataException("All popups together are too large");

        // Before the first download the root may not exist, which counts as empty.
        bool IsTooLarge() => Directory.Exists(root) && new DirectoryInfo(root).EnumerateFiles("*", SearchOption.AllDirectories).Sum(static file => file.Length) > MostBytesOfAll;
    }

    private async Task<PopupJsonData?> Ask(string popupId, string language)
    {
        Events.SendEvent("popuptool:popup-download-request", ("list_popup_id", popupId));
        try
        {
            // Null if the answer lacks this id. The comparison ensures that the record's id is the
            // one that names the folder.
            return (await service.GetPopupsById([popupId], language)).FirstOrDefault(popup => popup.Id == popupId);
        }
        catch (ApiException exception)
        {
            logger.LogError($"[PopupTool] Could not fetch popups from Popup Tool API: {exception.Message}");
            Events.SendEvent("popuptool:popup-download-request-failed", ("status_code", $"{exception.StatusCode}"), ("error", exception.Message), ("exception", exception.InnerException?.ToString()));
            throw;
        }
    }

    /// <summary>Downloads all pictures. Continues after a failure, so that fewer are missing at the next attempt.</summary>
    private async Task<bool> DownloadImages(IPopupData popup, PopupFolder folder, double due)
    {
        var isComplete = true;
        foreach (var image in popup.Images)
        {
            // The order of the cases matters: once the time is up, even a picture that is already
            // on the disk counts as a timeout, and nothing more is requested.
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
