/*
 * Turns a key into text in the player's language. Localize looks the key up through Find and lets
 * Fill insert the tokens; LocalizeRaw stops after the lookup. Both mark the result with the
 * selected language, which later decides casing and reading direction.
 */
using System.Globalization;

namespace Game.Platform.Texts;

/// <summary>Finds the text of a key. Without a text, players see the key itself.</summary>
public static partial class Localizer
{
    [Dependency] private static partial DataHolder DataHolder { get; }

    public static LocalizedString Localize(string? key, params object?[] tokens)
    {
        // A blank key gives an empty text. A text that fails to format falls back to the key, just
        // like a missing one.
        var text = string.IsNullOrWhiteSpace(key) ? "" : Find(key) is { } found ? Fill(found, tokens) ?? key : key;
        return new LocalizedString(text, DataHolder.SelectedLanguage.GetSelectedLanguageEnum());
    }

    /// <summary>Returns the text without filling in its tokens.</summary>
    public static LocalizedString LocalizeRaw(string? key) =>
        new(string.IsNullOrWhiteSpace(key) ? "" : Find(key) ?? key, DataHolder.SelectedLanguage.GetSelectedLanguageEnum());

    private static string? Find(string key)
    {
        // Pairs with Texts.Raise in Localization, which notifies readers when texts load or the
        // language changes.
        DataHolder.Texts.Read();
        return DataHolder.LanguagesContainer.TryGetRawValue(DataHolder.SelectedLanguage.GetSelectedLanguageId(), key);
    }

    private static string? Fill(string text, object?[] tokens)
    {
        try
        {
            // Texts are formatted even without tokens, so "{0}" with none given throws and ends in
            // the catch below.
            return LocalizationSupport.RemoveUnnecessaryHtmlQuotes(string.Format(GroupedNumbers.Instance, text, tokens));
        }
        catch (FormatException exception)
        {
            Log.Error($"[Fenmoor.Localization.Localizer] Format exception: {exception.Message}");
            return null;
        }
    }

    /// <summary>Writes whole numbers within a text with group separators: 1,040.</summary>
    private sealed class GroupedNumbers : IFormatProvider, ICustomFormatter
    {
        public static readonly GroupedNumbers Instance = new();

        public object? GetFormat(Type? formatType) => formatType == typeof(ICustomFormatter) ? this : null;

        /// <summary>
        /// Only int, uint, long and ulong without a format are grouped: 1040 gives "1,040" for
        /// "{0}" but "1040" for "{0:D}". Null becomes an empty text.
        /// </summary>
        public string Format(string? format, object? arg, IFormatProvider? formatProvider) => arg switch
        {
            int or uint or long or ulong when string.IsNullOrEmpty(format) => ((IFormattable)arg).ToString("N0", CultureInfo.InvariantCulture),
            IFormattable value => value.ToString(format, CultureInfo.InvariantCulture),
            _ => arg?.ToString() ?? "",
        };
    }
}
