/*
 * Brings newer texts of the selected language from the service into the running program. The
 * client is given IsNewer as its filter, so a table is fetched only when its content version beats
 * MetaDataVersion. The client stores the table on disk, and FileProvider reads it back from there
 * into LanguagesContainer. The other half of the class supplies LoadMetaData and the shared Data.
 */
namespace Game.Platform.Texts;

internal static partial class DataLoader
{
    /// <summary>Downloads newer texts of the player's language and shows them at once.</summary>
    /// <param name="onComplete">Not called if the player switches to another language during the download.</param>
    public static async Task DownloadFromRemoteAssetsAsync(
        RemoteAssetsClient client, Action<LocalizationStatus, DownloadInfo?> onComplete, int requestTimeout)
    {
        var selectedId = Data.SelectedLanguage.GetSelectedLanguageId();
        Log.Info($"{Prefix} Requesting download for {selectedId}");
        // IsNewer compares with Data.MetaDataVersion, so the list of languages has to be read
        // before the request starts.
        LoadMetaData();
        var (status, download) = await client.DownloadLocalizationFile(selectedId, IsNewer, requestTimeout);
        Log.Info($"{Prefix} Download finished: {status}");
        if (status == LocalizationStatus.SameLanguageDownloaded)
        {
            // The player may have switched during the await. The table is already on disk by then,
            // so a later load of that language can still pick it up.
            if (Data.SelectedLanguage.GetSelectedLanguageId() != download!.Language)
            {
                Log.Warning($"{Prefix} The language was changed before it was finished being downloaded!");
                return;
            }

            if (await FileProvider.ReadDownloadedLanguageAsync(download.Language, Data.MetaDataVersion) is { } table)
            {
                Data.LanguagesContainer.AddLanguage(download.Language, table);
                Localization.RaiseStringsLoaded();
            }
        }

        // Failures and refusals arrive here too, then with a null download.
        onComplete(status, download);
    }

    /// <summary>Whether the table of the service is newer than the one that comes with the program.</summary>
    private static bool IsNewer(LocalizationInfo info)
    {
        var built = Data.MetaDataVersion;
        if (info.ContentVersion is not { } remote)
        {
            Log.Error($"{Prefix} File metadata does not contain the {LanguageData.VersionKey} key, it means it was updated without the i18n command line tool, "
                + "ignoring download");
            return false;
        }

        // Without a built version there is nothing to compare, so a remote version is accepted
        // even if it cannot be parsed.
        if (built.Length == 0)
        {
            Log.Warning($"{Prefix} Local language version was not found, this implies that the language is not available locally "
                + "or it is incomplete (.localization.keep), will download it from the server.");
            return true;
        }

        // Version needs at least two numbers: "7" fails, "7.0" parses. Parts compare as numbers,
        // so 1.10 is newer than 1.9.
        if (!Version.TryParse(built, out var builtVersion) || !Version.TryParse(remote, out var remoteVersion))
        {
            Log.Error($"{Prefix} Failed to create version objects from strings {built} and {remote}, ignoring remote download");
            return false;
        }

        if (remoteVersion == builtVersion)
            Log.Info($"{Prefix} Remote version is the same as local one, ignoring download (version: {built})");
        else if (remoteVersion < builtVersion)
            Log.Info($"{Prefix} Remote version is the SMALLER than local one, ignoring download (local: {built}, remote: {remote})");

        return remoteVersion > builtVersion;
    }
}
