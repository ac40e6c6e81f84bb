/*
 * Fetches texts in two steps: first a description of the table from the service, then the table
 * itself from the address in that description. Between the steps, the stored description and the
 * caller's filter can each end the attempt. A valid table and its description are written to the
 * folder that FileProvider reads, but nothing is loaded into the running program; that is left to
 * the caller. Outcomes are reported as a status, with a DownloadInfo only when a table was stored.
 */
using System.Globalization;
using System.Text;
using Game.Platform.Web;

namespace Game.Platform.Texts;

/// <summary>Asks the remote-assets service for newer texts, and stores them beside those of the program.</summary>
public class RemoteAssetsClient(string apiUrl, string projectName, long buildNumber)
{
    private const string Prefix = "[Fenmoor.Localization.RemoteAssetsClient]";

    /// <summary>
    /// Escaping keeps characters such as &amp; or a space inside their parameter: a project named
    /// "a b" is sent as a%20b.
    /// </summary>
    public string GetLocalizationUrl(string language) => string.Create(
        CultureInfo.InvariantCulture,
        $"{apiUrl}/api/url/localization?language={Uri.EscapeDataString(language)}&platform=android&buildNumber={buildNumber}&projectName={Uri.EscapeDataString(projectName)}");

    /// <summary>Downloads the table of a language, if there is a newer one.</summary>
    /// <param name="isWanted">Decides from the description of the table whether to download it.</param>
    /// <param name="requestTimeout">Timeout of the request in whole seconds. 0 means none.</param>
    public async Task<(LocalizationStatus Status, DownloadInfo? Download)> DownloadLocalizationFile(
        string langId, Func<LocalizationInfo, bool>? isWanted = null, int requestTimeout = 0)
    {
        // The timeout covers only this request, not the later download of the table.
        var (info, status) = await GetLocalizationInfoFromServer(langId, requestTimeout);
        if (info == null)
            return (status, null);

        // These are the service's file numbers, not the versions of the texts. With 5 stored, an
        // offer of 5 or 4 ends as Latest, while 6 goes on.
        if (await FileProvider.ReadDownloadedLanguageMetaDataAsync(langId) is { } local && local.Version >= info.Version)
        {
            Log.Info($"{Prefix} Local version is {(local.Version == info.Version ? "the same as" : "larger than")} the remote, skipping download");
            return (LocalizationStatus.Latest, null);
        }

        // Without a filter, the table is wanted.
        if (isWanted?.Invoke(info) == false)
            return (LocalizationStatus.UserCancel, null);

        if (await GetLanguageFromServer(info) is not { } download)
            return (LocalizationStatus.DownloadS3Error, null);

        // The service may answer with another language than the one asked for. The table is then
        // stored under its own language, and the status tells the caller.
        return (download.Language == langId ? LocalizationStatus.SameLanguageDownloaded : LocalizationStatus.DifferentLanguageDownloaded, download);
    }

    /// <summary>
    /// The status matters only when Info is null; the caller ignores it otherwise.
    /// </summary>
    private async Task<(LocalizationInfo? Info, LocalizationStatus Status)> GetLocalizationInfoFromServer(string language, int requestTimeout)
    {
        if (!SecureNetworking.IsPrivate(apiUrl))
        {
            Log.Error($"{Prefix} Texts are only taken from where nobody can change them on their way, not from {apiUrl}");
            return (null, LocalizationStatus.ServerError);
        }

        var request = await WebRequest.Get(GetLocalizationUrl(language), requestTimeout).Send();
        if (request.Result != WebResult.Success)
        {
            if (request.Status != 404)
                Log.Error($"{Prefix} Failed to get Localization Info from server ({request.Status}): {request.Error}");

            return (null, StatusOf(request));
        }

        // The language becomes part of two file names and the address is requested next, so both
        // are checked before the description is passed on.
        if (JsonApi.DeserializeLocalizationInfo(request.Text) is { } info && LanguageId.IsValid(info.Language) && SecureNetworking.IsPrivate(info.Url))
            return (info, LocalizationStatus.SameLanguageDownloaded);

        Log.Error($"{Prefix} Failed to deserialize Localization Info json from server");
        return (null, LocalizationStatus.ServerError);
    }

    /// <summary>
    /// A 404 becomes NotFound, whereas a 500 falls through to ServerError.
    /// </summary>
    private static LocalizationStatus StatusOf(WebRequest failed) => failed switch
    {
        { Result: WebResult.ConnectionError } => LocalizationStatus.NetworkError,
        { Status: 404 } => LocalizationStatus.NotFound,
        _ => LocalizationStatus.ServerError,
    };

    /// <summary>Downloads a table and stores it if it is valid. Its description is written last, so that it never stands without its table.</summary>
    private static async Task<DownloadInfo?> GetLanguageFromServer(LocalizationInfo info)
    {
        var request = await WebRequest.Get(info.Url).Send();
        if (request.Result != WebResult.Success)
        {
            if (request.Status != 404)
                Log.Info($"{Prefix} Failed to download from S3: {request.Error}");

            return null;
        }

        // Checked before writing, so that a broken answer does not replace a table stored earlier.
        if (JsonApi.DeserializeLanguage(request.Text) == null)
            return null;

        var path = FileProvider.DownloadedLanguagePath(info.Language);
        try
        {
            AtomicFile.Write(path, file => file.Write(request.Body));
            var note = Encoding.UTF8.GetBytes(JsonApi.SerializeLocalizationInfo(info));
            // If this write fails, the older description, if there is one, keeps its lower number,
            // so the next attempt downloads the table again.
            AtomicFile.Write(FileProvider.DownloadedLanguageMetaDataPath(info.Language), file => file.Write(note));
            return new DownloadInfo(path, info.Language);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            // The null returned after this reaches the caller as DownloadS3Error, although the
            // download itself worked.
            UnsavedFiles.Tell("Downloaded texts", path, exception);
            return null;
        }
    }
}
