using System.Globalization;

namespace Game.Platform.Texts;

/// <summary>Access to the texts: the chosen language, switching it, and events for changes.</summary>
public static partial class Localization
{
    [Dependency] private static partial DataHolder DataHolder { get; }

    /// <summary>Raised when texts were loaded, or newer ones arrived.</summary>
    public static event Action StringsLoaded
    {
        add => DataHolder.StringsLoaded += value;
        remove => DataHolder.StringsLoaded -= value;
    }

    /// <summary>Raised when the player has switched to another language.</summary>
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

    /// <summary>The number format of the player's language.</summary>
    public static CultureInfo Culture => GetSelectedLanguageInfo()?.CultureInfo ?? CultureInfo.InvariantCulture;

    /// <summary>Switches to a language and loads its texts. Without an id, loads those of the chosen language.</summary>
    public static Task SetPreferredLanguageAsync(string? languageId = null, Action? onComplete = null) =>
        DataLoader.SetPreferredLanguageAsync(languageId ?? GetSelectedLanguageId(), onComplete);

    public static Task DownloadFromRemoteAssetsAsync(
        RemoteAssetsClient client, Action<LocalizationStatus, DownloadInfo?> onComplete, int requestTimeout = 0) =>
        DataLoader.DownloadFromRemoteAssetsAsync(client, onComplete, requestTimeout);

    internal static void RaiseStringsLoaded()
    {
        DataHolder.Texts.Raise();
        Guard.Raise(DataHolder.StringsLoaded);
    }

    internal static void RaiseLanguageChanged()
    {
        DataHolder.Texts.Raise();
        Guard.Raise(DataHolder.LanguageChanged);
    }
}
