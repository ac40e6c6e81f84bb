using Game.Platform.Logs;
using Game.Platform.Reporting;
using Game.Platform.Web;

namespace Game.Platform.Assets;

/// <summary>Downloads and opens the content that is published after the program.</summary>
/// <remarks>
/// Published bundles can only add assets. They use the same types as all content, and cannot replace assets that come with the program.
/// </remarks>
[Service<IAssetSystem>]
public sealed partial class AssetSystem : IAssetSystem, IDisposable
{
    private const string Unfinished = ".part";
    private const int SecondsToWaitForList = 4;
    private const double SecondsToRetry = 30;
    private const double SecondsToSeePause = 1;

    private readonly string _folder = Path.Combine(Runtime.Current.Options.CacheFolder, "bundles");
    private readonly Dictionary<string, Task<Bundle>> _opened = [];
    private readonly Dictionary<AssetBundleInfo, BundleDownload?> _wanted = [];

    /// <summary>Bundles whose download has failed. It is retried, but players do not have to wait for it, since it may never succeed.</summary>
    private readonly HashSet<AssetBundleInfo> _missed = [];

    private readonly Changes _changes = new();
    private AssetBundleCollection _collection = new([]);
    private string _address = "";
    private bool _isFetching;
    private bool _knowsList;

    [Dependency] private static partial GameAnalytics Analytics { get; }
    [Dependency] private partial AssetDatabase Assets { get; }

    /// <summary>While true, only bundles that a caller waits for are downloaded.</summary>
    public bool IsPaused
    {
        get;
        set
        {
            field = value;
            if (value)
                Cancel(static info => info.Groups.Count == 0);
        }
    }

    private string ListFile => Path.Combine(_folder, AssetBundleCollection.FileName);

    /// <summary>Starts to download published content.</summary>
    /// <param name="address">The address of a bundle, with {0} for the version of the program and {1} for the name; empty if nothing is
    /// published.</param>
    /// <returns>Ends when the list of bundles is loaded, or the last known one is used because the server does not answer.</returns>
    public async Task Start(string address)
    {
        if (address.Length == 0)
            return;

        if (!SecureNetworking.IsPrivate(BundleDownload.FormatAddress(address, AssetBundleCollection.FileName)))
        {
            LogUtils.LogError($"Content is only taken from where nobody can change it on its way, not from {address}.");
            return;
        }

        _address = address;
        if (File.Exists(ListFile))
            Take(await File.ReadAllTextAsync(ListFile));

        await Update();
        if (!_isFetching)
            FetchAll().Forget();
    }

    public DownloadStats GetGlobalDownloadStats()
    {
        _changes.Read();
        var (isInProgress, downloaded, total) = (false, 0L, 0L);
        foreach (var (info, download) in _wanted)
        {
            if (_missed.Contains(info))
                continue;

            isInProgress |= download != null;
            total += info.Size;
            downloaded += IsHere(info) ? info.Size : download?.ReceivedBytes ?? 0;
        }

        return new DownloadStats(isInProgress, (ulong)downloaded, (ulong)total);
    }

    public AssetBundleInfo? FindGroup(string group) => _collection.FindGroup(group);

    /// <summary>Whether a bundle is available without a download.</summary>
    public bool IsHere(AssetBundleInfo info) => _opened.GetValueOrDefault(info.HashString) is { IsCompletedSuccessfully: true } || File.Exists(FileOf(info));

    /// <summary>
    /// Deletes the downloaded files, which are downloaded again when they are needed. Open bundles stay usable until the program ends.
    /// </summary>
    public void CleanCache()
    {
        try
        {
            foreach (var file in Directory.Exists(_folder) ? Directory.GetFiles(_folder) : [])
            {
                // Unfinished files belong to running downloads.
                if (!file.EndsWith(Unfinished, StringComparison.Ordinal))
                    File.Delete(file);
            }
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Analytics.Send(new CleaningFailed());
        }

        _changes.Raise();
    }

    /// <summary>Opens a bundle, and downloads it first if necessary. Simultaneous calls share one download.</summary>
    /// <exception cref="IOException">The bundle is not available now.</exception>
    /// <exception cref="OperationCanceledException">The download was cancelled.</exception>
    public Task<Bundle> Open(AssetBundleInfo info)
    {
        if (!_opened.TryGetValue(info.HashString, out var opened) || opened.IsFaulted || opened.IsCanceled)
            _opened[info.HashString] = opened = OpenAnew(info);

        return opened;
    }

    public void CancelAllDownloads() => Cancel(static _ => true);

    public void Dispose() => CancelAllDownloads();

    private string FileOf(AssetBundleInfo info) => Path.Combine(_folder, info.HashString);

    private void Cancel(Func<AssetBundleInfo, bool> isUnwanted)
    {
        foreach (var (info, download) in _wanted.ToArray())
        {
            if (isUnwanted(info))
                download?.Cancel();
        }
    }

    /// <summary>Loads the list of published bundles. Without an answer, the last known list stays valid.</summary>
    private async Task Update()
    {
        var answer = await WebRequest.Get(BundleDownload.FormatAddress(_address, AssetBundleCollection.FileName), SecondsToWaitForList).Send();
        _knowsList = answer.Result == WebResult.Success && Take(answer.Text);
        if (!_knowsList)
            return;

        AtomicFile.TryWrite("Downloaded content", ListFile, file => file.Write(answer.Body));
        Guard.Run(DeleteOld);
    }

    private bool Take(string list)
    {
        try
        {
            _collection = AssetBundleCollection.Read(list);
        }
        catch (InvalidDataException exception)
        {
            LogUtils.LogError($"What is published cannot be read: {exception.Message}");
            return false;
        }

        foreach (var info in _collection.AssetBundlesInfo.Where(info => info.Groups.Count == 0 && !IsHere(info)))
            _wanted.TryAdd(info, null);

        foreach (var old in _wanted.Keys.Where(info => _wanted[info] == null && !_collection.AssetBundlesInfo.Contains(info)).ToArray())
            _wanted.Remove(old);

        _changes.Raise();
        return true;
    }

    private void DeleteOld()
    {
        var known = _collection.AssetBundlesInfo.Select(static info => info.HashString).Append(AssetBundleCollection.FileName).ToHashSet();
        foreach (var file in Directory.GetFiles(_folder).Where(file => !known.Contains(Path.GetFileName(file).Replace(Unfinished, "", StringComparison.Ordinal))))
            File.Delete(file);
    }

    /// <summary>Downloads all bundles without groups, one after the other. A failed one does not stop the others, and is retried later.</summary>
    private async Task FetchAll()
    {
        _isFetching = true;
        while (!await FetchOnce())
        {
            await GameTask.Delay(SecondsToRetry, Engine.Clock.Unscaled);
            await Update();
        }

        _isFetching = false;
    }

    private async Task<bool> FetchOnce()
    {
        var (list, isComplete) = (_collection, _knowsList);
        foreach (var info in list.AssetBundlesInfo.Where(static info => info.Groups.Count == 0))
        {
            while (IsPaused)
                await GameTask.Delay(SecondsToSeePause, Engine.Clock.Unscaled);

            try
            {
                await Open(info);
            }
            catch (Exception exception) when (exception is IOException or OperationCanceledException or UnauthorizedAccessException)
            {
                isComplete = false;
            }
        }

        return isComplete && list == _collection;
    }

    private async Task<Bundle> OpenAnew(AssetBundleInfo info)
    {
        var file = FileOf(info);
        if (await Task.Run(() => info.IsWhole(file)))
            return await OpenFile(info, file);

        File.Delete(file);
        var download = new BundleDownload(info, _address, file);
        _wanted[info] = download;
        _changes.Raise();
        try
        {
            await download.Run();
            _missed.Remove(info);
            return await OpenFile(info, file);
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            _missed.Add(info);
            throw;
        }
        finally
        {
            _wanted[info] = null;
            _changes.Raise();
        }
    }

    private async Task<Bundle> OpenFile(AssetBundleInfo info, string file)
    {
        Analytics.Send(new AssetBundleAttempt(info.Name, file));
        var isLoaded = false;
        try
        {
            var bundle = await Assets.OpenAsync(file, $"{info.Name} {info.HashString}");
            isLoaded = true;
            return bundle;
        }
        catch (InvalidDataException exception)
        {
            throw new IOException($"{info.Name} is made for another version of the game.", exception);
        }
        finally
        {
            Analytics.Send(new AssetBundleLoaded(info.Name, isLoaded));
        }
    }

    [AnalyticsEvent("rassets:clean-cache-failed", IsTechnical = true)]
    private sealed record CleaningFailed;

    [AnalyticsEvent("AssetBundleAttempt", HasCapitalKeys = true)]
    private sealed record AssetBundleAttempt(string Name, string Path);

    [AnalyticsEvent("AssetBundleLoaded", HasCapitalKeys = true)]
    private sealed record AssetBundleLoaded(string Name, bool Success);
}
