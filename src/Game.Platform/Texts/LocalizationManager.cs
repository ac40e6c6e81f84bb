using Engine.Ui;
using Game.Platform.Sound;

namespace Game.Platform.Texts;

/// <summary>The languages of the game, and where their texts come from. <see cref="L10n.Localize(string?, object?[])"/> gives single ones.</summary>
public static partial class LocalizationManager
{
    [Dependency] private static partial AssetDatabase Assets { get; }
    [Dependency] private static partial DataHolder DataHolder { get; }
    [Dependency] private static partial ITextSource? TextSource { get; }

    /// <summary>The id of the player's language.</summary>
    public static string SelectedLanguage => Localization.GetSelectedLanguageId();

    /// <summary>The languages that come with the program.</summary>
    public static IReadOnlyList<LanguageInfo> BuildTimeLanguages => Localization.GetSupportedLanguages();

    /// <summary>Finds out which languages there are, and lets the labels of the templates find their texts.</summary>
    public static void Initialize()
    {
        DataLoader.LoadMetaData();
        if (TextSource != null)
            return;

        Runtime.Current.Set<ITextSource>(new LabelTexts());
        Assets.Reloaded += TakeOver;
    }

    /// <summary>The text for one thing or, under a key that ends so, for any other number of them.</summary>
    public static string Pluralize(string key, int count, TextProcessingMode mode = TextProcessingMode.None, params object?[] tokens) =>
        Localize(count == 1 ? key : $"{key}_pluralized", mode, tokens);

    public static bool ContainsKey(string key) => Localizer.LocalizeRaw(key).Text != key;

    /// <summary>All texts of the player's language by their keys.</summary>
    public static IReadOnlyDictionary<string, string> GetCurrentLanguageStrings() =>
        DataHolder.LanguagesContainer.TryGetLanguage(SelectedLanguage) ?? [];

    /// <summary>Switches to a language; everything on screen follows.</summary>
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

    /// <summary>Shows changes of texts while they are being written, those of several files together.</summary>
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

    /// <summary>Waits for a task however it ends; a failure is logged and does not stop the caller.</summary>
    private static IEnumerator<Wait> Follow(Func<Task> start)
    {
        var task = start();
        task.Forget();
        yield return Wait.Until(() => task.IsCompleted);
    }
}
