using Engine.Ui;
using Game.Platform.Sound;

namespace Game.Platform.Texts;

/// <summary>
/// The languages of the game and the sources of their texts. For a single text, see <see cref="L10n.Localize(string?, object?[])"/>.
/// </summary>
public static partial class LocalizationManager
{
    [Dependency] private static partial AssetDatabase Assets { get; }
    [Dependency] private static partial DataHolder DataHolder { get; }
    [Dependency] private static partial ITextSource? TextSource { get; }

    /// <summary>The id of the player's language.</summary>
    public static string SelectedLanguage => Localization.GetSelectedLanguageId();

    /// <summary>The languages that come with the program.</summary>
    public static IReadOnlyList<LanguageInfo> BuildTimeLanguages => Localization.GetSupportedLanguages();

    /// <summary>Reads the list of languages, and connects the labels of the templates with their texts.</summary>
    public static void Initialize()
    {
        DataLoader.LoadMetaData();
        if (TextSource != null)
            return;

        Runtime.Current.Set<ITextSource>(new LabelTexts());
        Assets.Reloaded += TakeOver;
    }

    /// <summary>Returns the text for a count: that of the key for 1, that of the key with the ending "_pluralized" for all others.</summary>
    public static string Pluralize(string key, int count, TextProcessingMode mode = TextProcessingMode.None, params object?[] tokens) =>
        Localize(count == 1 ? key : $"{key}_pluralized", mode, tokens);

    public static bool ContainsKey(string key) => Localizer.LocalizeRaw(key).Text != key;

    /// <summary>All texts of the player's language, by key.</summary>
    public static IReadOnlyDictionary<string, string> GetCurrentLanguageStrings() =>
        DataHolder.LanguagesContainer.TryGetLanguage(SelectedLanguage) ?? [];

    /// <summary>Switches to a language. All texts on screen follow.</summary>
    public static void StartSetPreferredLanguage(string languageId, Action? onComplete = null) =>
        Localization.SetPreferredLanguageAsync(languageId, onComplete).Forget();

    /// <summary>Tells every label to look up its text again.</summary>
    public static void BroadcastLanguageChangedMessage() => Localization.RaiseLanguageChanged();

    public static IEnumerator<Wait> SetPreferredLanguage(string languageId, Action? onComplete = null) =>
        Follow(() => Localization.SetPreferredLanguageAsync(languageId, onComplete));

    public static IEnumerator<Wait> LoadLanguageStrings(Action? onComplete = null) => Follow(() => DataLoader.LoadLanguageStringsAsync(onComplete));

    public static IEnumerator<Wait> DownloadStrings(
        Game.Platform.Texts.RemoteAssetsClient client, Action<LocalizationStatus, DownloadInfo?> onComplete, int requestTimeout = 0) =>
        Follow(() => Localization.DownloadFromRemoteAssetsAsync(client, onComplete, requestTimeout));

    /// <summary>Reloads the texts when a file has changed, once for several files that change together.</summary>
    private static void TakeOver(EngineObject asset)
    {
        if (asset is not TextFile || DataHolder.IsOutdated)
            return;

        DataHolder.IsOutdated = true;
        Runtime.Current.Post(static () =>
        {
            DataHolder.IsOutdated = false;
            DataLoader.LoadLanguageStringsAsync(null).Forget();
        });
    }

    /// <summary>Waits until a task has ended. A failure is logged and does not stop the caller.</summary>
    private static IEnumerator<Wait> Follow(Func<Task> start)
    {
        var task = start();
        task.Forget();
        yield return Wait.Until(() => task.IsCompleted);
    }
}
