using System.Globalization;

namespace Game.Platform.Texts;

/// <summary>Turns a key into the text that the player reads. A key without a text is shown itself.</summary>
public static partial class Localizer
{
    [Dependency] private static partial DataHolder DataHolder { get; }

    public static LocalizedString Localize(string? key, params object?[] tokens)
    {
        var text = string.IsNullOrWhiteSpace(key) ? "" : Find(key) is { } found ? Fill(found, tokens) ?? key : key;
        return new LocalizedString(text, DataHolder.SelectedLanguage.GetSelectedLanguageEnum());
    }

    /// <summary>The text as its table has it.</summary>
    public static LocalizedString LocalizeRaw(string? key) =>
        new(string.IsNullOrWhiteSpace(key) ? "" : Find(key) ?? key, DataHolder.SelectedLanguage.GetSelectedLanguageEnum());

    private static string? Find(string key)
    {
        DataHolder.Texts.Read();
        return DataHolder.LanguagesContainer.TryGetRawValue(DataHolder.SelectedLanguage.GetSelectedLanguageId(), key);
    }

    private static string? Fill(string text, object?[] tokens)
    {
        try
        {
            return LocalizationSupport.RemoveUnnecessaryHtmlQuotes(string.Format(CultureInfo.InvariantCulture, text, tokens));
        }
        catch (FormatException exception)
        {
            Log.Error($"[Fenmoor.Localization.Localizer] Format exception: {exception.Message}");
            return null;
        }
    }
}
