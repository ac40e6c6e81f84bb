using Game.Platform.Logs;
using Game.Platform.Reporting;
using Game.Platform.Web;

namespace Game.Platform.Assets;

/// <summary>Knows what is published after the program, fetches it and opens it.</summary>
/// <remarks>Bundles in it only add assets: they name the same types as all content, and take the place of none that comes with the program.</remarks>
[Service<IAssetSystem>]
public sealed partial class AssetSystem : IAssetSystem, IDisposable
{
    private const string Unfinished = ".part";
    private const int LongestWaitForList = 4;
    private const double SecondsToRetry = 30;
    private const double SecondsToSeePause = 1;

    private readonly string _folder = Path.Combine(Runtime.Current.Options.CacheFolder, "bundles");
    private readonly Dictionary<string, Task<Bundle>> _opened = [];
    private readonly Dictionary<AssetBundleInfo, BundleDownload?> _wanted = [];

    /// <summary>What has failed to come. It is tried again, but a player who had to wait for it might never play.</summary>
    private readonly HashSet<AssetBundleInfo> _missed = [];

    private readonly Changes _changes = new();
    private AssetBundleCollection _collection = new([]);
    private string _address = "";
    private bool _isFetching;
    private bool _knowsList;

    [Dependency] private static partial GameAnalytics Analytics { get; }
    [Dependency] private partial AssetDatabase Assets { get; }

    /// <summary>Nothing is fetched that nobody waits for.</summary>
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

    /// <summary>Begins to fetch what is published.</summary>
    /// <param name="address">That of a bundle, with {0} for the version of the program and {1} for the name; empty where nothing is published.</param>
    /// <returns>Ends when it is known what there is, as far as anybody can say.</returns>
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

    /// <summary>Nothing has to be fetched for a bundle any more.</summary>
    public bool IsHere(AssetBundleInfo info) => _opened.GetValueOrDefault(info.HashString) is { IsCompletedSuccessfully: true } || File.Exists(FileOf(info));

    /// <summary>Deletes everything that has come, so that it comes anew once it is wanted. What is open already serves until the program ends.</summary>
    public void CleanCache()
    {
        try
        {
            foreach (var file in Directory.Exists(_folder) ? Directory.GetFiles(_folder) : [])
            {
                // Others still come.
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

    /// <summary>Opens a bundle, fetching it if need be. Whoever asks meanwhile waits for the same.</summary>
    /// <exception cref="IOException">It cannot be had now.</exception>
    /// <exception cref="OperationCanceledException">Somebody has cancelled it.</exception>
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

    /// <summary>Asks what is published now. Without an answer, what was published before holds.</summary>
    private async Task Update()
    {
        var answer = await WebRequest.Get(BundleDownload.FormatAddress(_address, AssetBundleCollection.FileName), LongestWaitForList).Send();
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

    /// <summary>Fetches one after the other what is always wanted. One that does not come holds up none of the others.</summary>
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
