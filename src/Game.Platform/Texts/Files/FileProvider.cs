namespace Game.Platform.Texts;

/// <summary>Finds and reads the tables that come with the program and the downloaded ones.</summary>
internal static partial class FileProvider
{
    [Dependency] private static partial AssetDatabase Assets { get; }

    private const string Prefix = "[Fenmoor.Localization.Internal.FileProvider]";

    private static string DownloadedLanguagesPath => Path.Combine(Runtime.Current.Options.PersistentFolder, "RemoteLocalization");

    public static string DownloadedLanguagePath(string langId) => Path.Combine(DownloadedLanguagesPath, $"{langId}.json");

    public static string DownloadedLanguageMetaDataPath(string langId) => Path.Combine(DownloadedLanguagesPath, $"{langId}_meta.json");

    /// <summary>The name of the list of languages.</summary>
    public const string MetaDataName = "localization_metadata";

    public static string? ReadBuiltMetaData() => Assets.LoadText(MetaDataName);

    /// <summary>Reads the texts that come with the program.</summary>
    public static List<TextFile> ReadBuiltTexts()
    {
        var files = Assets.Main.LoadAll<TextFile>(TextFile.Extension);
        foreach (var problem in TextFileLoader.FindProblems(Assets.Main, files))
            Log.Error(problem.ToString());

        return files;
    }

    /// <summary>Reads a downloaded table if it is newer than the tables that come with the program.</summary>
    public static async Task<LanguageData?> ReadDownloadedLanguageAsync(string langId, string builtVersion)
    {
        var path = DownloadedLanguagePath(langId);
        if (await Read(path, "language") is not { } text || JsonApi.DeserializeLanguage(text) is not { } table)
            return null;

        if (!Version.TryParse(builtVersion, out var built) || !Version.TryParse(table.Version, out var downloaded))
        {
            // Without a version of its own, the program uses the downloaded table.
            Log.Error($"{Prefix} Failed to read downloaded language at {path}: the versions \"{builtVersion}\" and \"{table.Version}\" cannot be compared");
            return table;
        }

        if (built < downloaded)
            return table;

        Log.Info($"{Prefix} Downloaded language was not newer than built version (dowloaded = {table.Version}, built = {builtVersion})");
        return null;
    }

    public static async Task<LocalizationInfo?> ReadDownloadedLanguageMetaDataAsync(string langId) =>
        await Read(DownloadedLanguageMetaDataPath(langId), "language MetaData") is { } text ? JsonApi.DeserializeLocalizationInfo(text) : null;

    private static async Task<string?> Read(string path, string kind)
    {
        try
        {
            return File.Exists(path) ? await File.ReadAllTextAsync(path) : null;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Error($"{Prefix} Failed to read downloaded {kind} at {path}: {exception.Message}");
            return null;
        }
    }
}
