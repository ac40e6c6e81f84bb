/*
 * Fetches one bundle over HTTP into a file, verifies it and reports the outcome to analytics. Run
 * times the attempt and throws the error that Fetch returns, after sending the matching event.
 * Fetch checks the disk space, lets Follow send and watch the request, then compares the content
 * with the hash. Cancel can come in while Run waits; it acts through _isCancelled and the shared
 * request.
 */
using System.Globalization;
using Game.Platform.Device;
using Game.Platform.Reporting;

namespace Game.Platform.Assets;

/// <summary>Downloads one bundle. The file is kept only if its content matches the hash.</summary>
/// <param name="address">With placeholders for the version and the name.</param>
internal sealed partial class BundleDownload(AssetBundleInfo info, string address, string file)
{
    private const double SecondsWithoutProgress = 60;
    private const double SecondsBetweenChecks = 0.2;

    private readonly WebRequest _request = new(HttpMethod.Get, FormatAddress(address, info.Name)) { TargetFile = file, Resumes = true };

    private bool _isCancelled;

    [Dependency] private static partial GameAnalytics Analytics { get; }

    private DirectoryInfo Folder { get; } = new(Path.GetDirectoryName(Path.GetFullPath(file))!);
    private long FreeSpace => new DriveInfo(Folder.FullName).AvailableFreeSpace;

    /// <summary>
    /// Capped, because a server may send more than the published size; the reported progress thus
    /// stays within 100.
    /// </summary>
    public long ReceivedBytes => Math.Min(_request.ReceivedBytes, info.Size);

    public static string FormatAddress(string address, string name) => string.Format(CultureInfo.InvariantCulture, address, BuildInfo.BuildNumber, name);

    /// <exception cref="IOException">The download has failed. The received part is kept, and the next attempt resumes there.</exception>
    /// <exception cref="OperationCanceledException">The download was cancelled.</exception>
    public async Task Run()
    {
        var started = Runtime.Current.Time.RealNow;
        var error = await Fetch();
        var details = new DownloadParameters(
            info.Name, _request.Address, _request.Status, (int)((Runtime.Current.Time.RealNow - started) * 1000), _request.ReceivedBytes, (int)(100 * ReceivedBytes / info.Size),
            FreeSpace, Folder.EnumerateFiles().Sum(static kept => kept.Exists ? kept.Length : 0)); // others come and go meanwhile
        if (error == null)
        {
            Analytics.Send(new AssetBundleDownloaded(details));
            return;
        }

        Analytics.Send(error is OperationCanceledException ? new AssetBundleDownloadCancelled(details) : new AssetBundleDownloadError(details, error.Message));
        throw error;
    }

    public void Cancel()
    {
        // Set before the abort, so that Fetch sees it when the request ends and returns a
        // cancellation, not a failure.
        _isCancelled = true;
        _request.Abort();
    }

    private async Task<Exception?> Fetch()
    {
        // Needed even if the download fails early, because Run enumerates the folder for its
        // report.
        Folder.Create();
        // Only the missing part needs room: a bundle of 100 MB with 30 MB kept needs 70 MB.
        if (FreeSpace < info.Size - _request.KeptBytes)
            return new IOException("There is no room for it.");

        await Follow();
        if (_request.Result != WebResult.Success)
            return _isCancelled ? new OperationCanceledException() : new IOException(_request.Error);

        // Runs on the thread pool, so that checking a large file does not block the caller.
        if (await Task.Run(() => info.IsWhole(file)))
            return null;

        // Otherwise the next attempt would resume from the bad content.
        File.Delete(file);
        return new IOException("It is not what was published.");
    }

    /// <summary>Aborts a request that receives nothing for too long, or more than the size of the bundle.</summary>
    private async Task Follow()
    {
        // Not awaited, because the loop below polls IsDone and watches for stalls meanwhile.
        _ = _request.Send();
        var (seen, since) = (0L, Runtime.Current.Time.RealNow);
        while (!_request.IsDone)
        {
            await GameTask.Delay(SecondsBetweenChecks, Engine.Clock.Unscaled);
            if (_request.ReceivedBytes != seen)
                (seen, since) = (_request.ReceivedBytes, Runtime.Current.Time.RealNow);

            // This abort leaves _isCancelled false, so Fetch returns an IOException. Receiving
            // exactly info.Size is allowed.
            if (seen > info.Size || Runtime.Current.Time.RealNow - since > SecondsWithoutProgress)
                _request.Abort();
        }
    }

    [AnalyticsParameters(HasCapitalKeys = true)]
    private sealed record DownloadParameters(string Name, string Url, int StatusCode, int Duration, long DownloadedBytes, int Progress, long CacheSpaceFree, long CacheSpaceOccupied);

    [AnalyticsEvent("AssetBundleDownloaded")]
    private sealed record AssetBundleDownloaded(DownloadParameters Details);

    [AnalyticsEvent("AssetBundleDownloadCancelled")]
    private sealed record AssetBundleDownloadCancelled(DownloadParameters Details);

    [AnalyticsEvent("AssetBundleDownloadError", HasCapitalKeys = true)]
    private sealed record AssetBundleDownloadError(DownloadParameters Details, string Error);
}
