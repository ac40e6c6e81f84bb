namespace Game.Platform.Texts;

/// <summary>The way to the game's texts: which language is chosen, how to switch it, and when texts change.</summary>
public static class Localization
{
    /// <summary>Tables were loaded, or newer texts arrived.</summary>
    public static event Action StringsLoaded
    {
        add => DataHolder.Current.StringsLoaded += value;
        remove => DataHolder.Current.StringsLoaded -= value;
    }

    /// <summary>The player reads another language now.</summary>
    public static event Action LanguageChanged
    {
        add => DataHolder.Current.LanguageChanged += value;
        remove => DataHolder.Current.LanguageChanged -= value;
    }

    public static IReadOnlyList<LanguageInfo> GetSupportedLanguages() => DataHolder.Current.MetaDataLanguageInfos;

    public static string GetSelectedLanguageId() => DataHolder.Current.SelectedLanguage.GetSelectedLanguageId();

    public static LanguageInfo? GetSelectedLanguageInfo() => DataHolder.Current.SelectedLanguage.GetSelectedLanguageInfo();

    /// <summary>Switches to a language; to the chosen one, whose texts it then loads, if none is given.</summary>
    public static Task SetPreferredLanguageAsync(string? languageId = null, Action? onComplete = null) =>
        DataLoader.SetPreferredLanguageAsync(languageId ?? GetSelectedLanguageId(), onComplete);

    public static Task DownloadFromRemoteAssetsAsync(
        RemoteAssetsClient client, Action<LocalizationStatus, DownloadInfo?> onComplete, int requestTimeout = 0) =>
        DataLoader.DownloadFromRemoteAssetsAsync(client, onComplete, requestTimeout);

    internal static void RaiseStringsLoaded() => DataHolder.Current.StringsLoaded?.Invoke();

    internal static void RaiseLanguageChanged() => DataHolder.Current.LanguageChanged?.Invoke();
}
