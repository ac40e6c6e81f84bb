/*
 * Keeps track of which popups are requested and which are ready, and leaves the loading to a
 * DownloadPopupsWorker. UpdatePopupsToDownload and FollowLanguage put ids into its queue; its
 * events come back to Keep, which makes a popup available, or to GiveUp, which withdraws the
 * request. Lookups and TransformPopup see just the popups that Keep has stored, not everything on
 * the disk. Each new list also starts a delayed Clean, which deletes the folders of popups that
 * were not requested in this session.
 */
using Game.Platform.Logs;

namespace Game.LiveOps.Popups;

/// <inheritdoc cref="IResourcesManager"/>
public sealed partial class ResourceManager : IResourcesManager, IDisposable
{
    /// <summary>The delay before unused popups are deleted. By then, all modules have requested theirs.</summary>
    private const double SecondsUntilCleaning = 60;

    private readonly ILogger _logger;
    private readonly string _root;
    private readonly bool _clearCache;
    private readonly DownloadPopupsWorker _worker;
    private readonly Dictionary<string, DownloadedPopup> _popups = [];
    /// <summary>
    /// Requested ids that are loading or ready. A failed id is removed, so that a later list can
    /// request it again.
    /// </summary>
    private readonly HashSet<string> _wanted = [];
    /// <summary>
    /// Ids whose folders Clean must not delete. GiveUp does not remove ids here, so the pictures of
    /// a partly loaded popup survive for the next attempt.
    /// </summary>
    private readonly HashSet<string> _spared = [];
    private readonly CancellationTokenSource _end = new();
    private readonly Func<string> _getLanguage;
    /// <summary>
    /// The number of the latest list, by which a waiting Clean sees that a newer one has replaced
    /// it.
    /// </summary>
    private int _lists;
    private string _language;

    /// <param name="root">The folder that contains the folders of all popups.</param>
    /// <param name="clearCache">True to delete popups that are no longer requested.</param>
    public ResourceManager(ILogger logger, Func<string> getLanguage, string root, IApiClient service, bool clearCache)
    {
        (_logger, _getLanguage, _root, _clearCache) = (logger, getLanguage, root, clearCache);
        _language = Events.CurrentLanguage = getLanguage();
        _worker = new DownloadPopupsWorker(root, getLanguage, service, logger);
        _worker.Downloaded += Keep;
        _worker.Failed += GiveUp;
    }

    public event Action<IPopupData, int>? OnResourceDownloaded;
    public event Action<string, string>? OnResourceErrorDownload;

    [Dependency] private partial AnalyticsEvents Events { get; }

    public void UpdatePopupsToDownload(IEnumerable<string> popupIds)
    {
        foreach (var id in popupIds)
        {
            // The id must be added before Enqueue: a name that is not plain fails before the first
            // real wait in Work, so GiveUp may run within this call.
            if (id.Length > 0 && _wanted.Add(id))
                _worker.Enqueue(id);
        }

        _spared.UnionWith(_wanted);
        // With lists at 0 and 20 seconds, the first Clean wakes at 60, finds 1 instead of 2 and
        // stops; the second one deletes at 80.
        if (_clearCache)
            Clean(++_lists).Forget();
    }

    public void FollowLanguage()
    {
        if (_getLanguage() is var language && language == _language)
            return;

        _language = Events.CurrentLanguage = language;
        _popups.Clear();
        // The copy keeps the loop independent of _wanted, which GiveUp and UpdatePopupsToDownload
        // change.
        foreach (var id in _wanted.ToArray())
            _worker.Enqueue(id);
    }

    public bool TransformPopup(IPopupData popupData, IReadOnlyDictionary<string, string> additional, int order)
    {
        if (!_popups.TryGetValue(popupData.Id, out var popup))
            return false;

        try
        {
            // Starts from the original page each time, so values of an earlier call do not remain.
            // If a placeholder has two pictures, order 1 takes the second, and order 2 falls back
            // to the first.
            new PopupFolder(_root, popupData.Id).WritePage(popup.CreatePage(additional, order));
            return true;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            _logger.LogError($"[PopupTool] failed to save html file in Application.persistentDataPath. It may be a missing write permission to the device storage! Exception: {exception}");
            Events.SendEvent("popuptool:html-save-failed", ("message", exception.Message), ("popup_id", popupData.Id));
            return false;
        }
    }

    public bool IsPopupIdOnList(string popupId) => _wanted.Contains(popupId);

    public bool IsResourcesAvailable(string popupId) => _popups.ContainsKey(popupId);

    public IPopupData? FindPopup(string popupId) => _popups.GetValueOrDefault(popupId)?.Data;

    public string GetPopupHtmlPath(string popupId) => new PopupFolder(_root, popupId).HtmlPath;

    public void Distrust(string popupId)
    {
        try
        {
            // Without its description the folder reads as incomplete. The popup in _popups is
            // untouched and stays available in this session.
            new PopupFolder(_root, popupId).Reopen();
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            // Ignored: if the disk cannot be written, the popup stays as it is.
        }
    }

    public long CalculateCacheSize()
    {
        try
        {
            // A missing root throws a DirectoryNotFoundException, which is an IOException, so the
            // result is 0.
            return new DirectoryInfo(_root).EnumerateFiles("*", SearchOption.AllDirectories).Sum(static file => file.Length);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            _logger.LogError($"[PopupTool] Exception caught while calculating cache size: {exception.Message}");
            return 0;
        }
    }

    public void Dispose()
    {
        _end.Cancel();
        _worker.Dispose();
    }

    private void Keep(DownloadedPopup popup)
    {
        // Stored before the event, so that handlers can already find the popup. After a change of
        // language, this replaces nothing, as FollowLanguage has emptied the dictionary.
        _popups[popup.Data.Id] = popup;
        OnResourceDownloaded?.Invoke(popup.Data, _worker.WaitingCount);
    }

    /// <summary>Reports a failed popup. It is loaded again if another module requests it.</summary>
    private void GiveUp(string popupId, Exception? fault)
    {
        // There is no exception if the service did not return the popup or its kind is unknown or
        // disabled.
        var reason = fault?.Message ?? "unknown popup";
        _wanted.Remove(popupId);
        // InvalidDataException is no IOException, so oversized or incomplete popups go to the log
        // and not to UnsavedFiles.
        if (fault is IOException or UnauthorizedAccessException)
            UnsavedFiles.Tell("Popups", GetPopupHtmlPath(popupId), fault);
        else
            _logger.LogWarning($"[PopupTool] no popup {popupId}: {reason}");

        Events.SendEvent("popuptool:download-requested-failed", ("popup_id", popupId), ("reason", reason));
        OnResourceErrorDownload?.Invoke(popupId, reason);
    }

    /// <summary>Deletes popups that were not requested, after a delay in which no other list has arrived.</summary>
    private async Task Clean(int lists)
    {
        // If no popup is ready, for example because all requests failed, nothing is deleted.
        if (await GameTask.Delay(SecondsUntilCleaning, cancellation: _end.Token).OrCanceled() || lists != _lists || _popups.Count == 0)
            return;

        // Copied before the switch to another thread, as new lists may change _spared during the
        // deletion.
        var spared = _spared.ToHashSet();
        await Task.Run(() =>
        {
            // Folder names are compared with popup ids, so any other folder directly below the
            // root is deleted too.
            foreach (var folder in Directory.GetDirectories(_root).Where(folder => !spared.Contains(Path.GetFileName(folder))))
                Directory.Delete(folder, recursive: true);
        });
    }
}
