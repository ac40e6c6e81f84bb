using System.Globalization;

namespace Game.Platform.Texts;

/// <summary>The way to the game's texts: which language is chosen, how to switch it, and when texts change.</summary>
public static partial class Localization
{
    [Dependency] private static partial DataHolder DataHolder { get; }

    /// <summary>Tables were loaded, or newer texts arrived.</summary>
    public static event Action StringsLoaded
    {
        add => DataHolder.StringsLoaded += value;
        remove => DataHolder.StringsLoaded -= value;
    }

    /// <summary>The player reads another language now.</summary>
    public static event Action LanguageChanged
    {
        add => DataHolder.LanguageChanged += value;
        remove => DataHolder.LanguageChanged -= value;
    }

    public static IReadOnlyList<LanguageInfo> GetSupportedLanguages() => DataHolder.MetaDataLanguageInfos;

    public static string GetSelectedLanguageId()
    {
        DataHolder.Texts.Read();
        return DataHolder.SelectedLanguage.GetSelectedLanguageId();
    }

    public static LanguageInfo? GetSelectedLanguageInfo() => DataHolder.SelectedLanguage.GetSelectedLanguageInfo();

    /// <summary>How the player's language writes numbers.</summary>
    public static CultureInfo Culture => GetSelectedLanguageInfo()?.CultureInfo ?? CultureInfo.InvariantCulture;

    /// <summary>Switches to a language; to the chosen one, whose texts it then loads, if none is given.</summary>
    public static Task SetPreferredLanguageAsync(string? languageId = null, Action? onComplete = null) =>
        DataLoader.SetPreferredLanguageAsync(languageId ?? GetSelectedLanguageId(), onComplete);

    public static Task DownloadFromRemoteAssetsAsync(
        RemoteAssetsClient client, Action<LocalizationStatus, DownloadInfo?> onComplete, int requestTimeout = 0) =>
        DataLoader.DownloadFromRemoteAssetsAsync(client, onComplete, requestTimeout);

    internal static void RaiseStringsLoaded()
    {
        DataHolder.Texts.Raise();
        DataHolder.StringsLoaded?.Invoke();
    }

    internal static void RaiseLanguageChanged()
    {
        DataHolder.Texts.Raise();
        DataHolder.LanguageChanged?.Invoke();
    }
}
