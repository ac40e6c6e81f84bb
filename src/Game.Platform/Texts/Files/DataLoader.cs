/*
 * Fills Data.LanguagesContainer with the default and the selected language. The list of languages
 * is read first, because its version decides whether a downloaded table is used. For each language
 * the built texts are added before the downloaded ones, and listeners hear of the new strings at
 * the end. Switching stores the choice, then runs the same load.
 */
namespace Game.Platform.Texts;

/// <summary>Loads the texts of the player's language, and switches to another language.</summary>
internal static partial class DataLoader
{
    private const string Prefix = "[Fenmoor.Localization.Internal.DataLoader]";

    [Dependency] private static partial DataHolder Data { get; }

    /// <summary>Reads the list of languages synchronously.</summary>
    public static void LoadMetaData()
    {
        // A text that was refused before is not parsed again, so its error is logged once rather
        // than on each call. A different text gets a new attempt.
        if (Data.HasMetaData || FileProvider.ReadBuiltMetaData() is not { } text || text == Data.RefusedMetaData)
            return;

        if (JsonApi.DeserializeMetaData(text) is not { } metaData)
        {
            Data.RefusedMetaData = text;
            return;
        }

        Data.MetaDataVersion = metaData.Version;
        Data.MetaDataLanguageInfos.Clear();
        Data.MetaDataLanguageInfos.AddRange(metaData.BuildTimeLanguages.Select(LanguageInfo.Create));
    }

    public static async Task SetPreferredLanguageAsync(string languageId, Action? onComplete)
    {
        LoadMetaData();
        // Selecting the current language again still loads it if its table is missing from the
        // container.
        if (languageId != Data.SelectedLanguage.GetSelectedLanguageId() || Data.LanguagesContainer.TryGetLanguage(languageId) == null)
        {
            Log.Info($"{Prefix} Selecting language {languageId}");
            Data.SelectedLanguage.SetSelectedLanguageId(languageId);
            Data.LanguagesContainer.SetPreferredLanguage(languageId, SelectedLanguageCache.GetDefaultLanguageId());
            await LoadLanguageStringsAsync(null);
            // Posted, so that onComplete of the caller runs before the listeners of the event.
            Runtime.Current.Post(Localization.RaiseLanguageChanged);
        }

        // Runs even when nothing had to change.
        onComplete?.Invoke();
    }

    public static async Task LoadLanguageStringsAsync(Action? onComplete)
    {
        LoadMetaData();
        var defaultId = SelectedLanguageCache.GetDefaultLanguageId();
        var selectedId = Data.SelectedLanguage.GetSelectedLanguageId();
        Log.Info($"{Prefix} Loading language strings for {selectedId}, with fallback {Data.Settings.EnglishLangId}");
        var built = FileProvider.ReadBuiltTexts();
        await LoadBuiltAndDownloadedLanguageAsync(defaultId, built);
        // When both ids are equal, one pass is enough.
        if (selectedId != defaultId)
            await LoadBuiltAndDownloadedLanguageAsync(selectedId, built);

        onComplete?.Invoke();
        Localization.RaiseStringsLoaded();
    }

    private static async Task LoadBuiltAndDownloadedLanguageAsync(string langId, List<TextFile> built)
    {
        // The id becomes part of a file name below, so an invalid one is dropped without a
        // message.
        if (!LanguageId.IsValid(langId))
            return;

        foreach (var file in built)
        {
            if (file.Languages.TryGetValue(langId, out var texts))
                Data.LanguagesContainer.AddLanguage(langId, texts);
        }

        // Gives null unless the stored table is newer than the built version or the two versions
        // cannot be compared.
        if (await FileProvider.ReadDownloadedLanguageAsync(langId, Data.MetaDataVersion) is { } downloaded)
            Data.LanguagesContainer.AddLanguage(langId, downloaded);
    }
}
