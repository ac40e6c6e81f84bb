/*
 * Changes the case of a LocalizedString and returns the result as a new one in the same language.
 * ToProcessingMode picks the method for a mode, and None returns the same instance. The private
 * overloads do the work on plain strings.
 */
using System.Globalization;

namespace Game.Platform.Texts;

/// <summary>Changes upper and lower case by the rules of the text's language.</summary>
public static class LocalizedStringExtensions
{
    public static LocalizedString ToProcessingMode(this LocalizedString localized, TextProcessingMode mode) => mode switch
    {
        TextProcessingMode.AllUpperCase => localized.ToUpper(),
        TextProcessingMode.AllLowerCase => localized.ToLower(),
        TextProcessingMode.FirstUpperCase => localized.ToFirstUpper(),
        TextProcessingMode.TitleCase => localized.ToTitleCase(),
        _ => localized,
    };

    public static LocalizedString ToUpper(this LocalizedString localized) =>
        localized.With(ToUpper(localized.Text, localized.Language));

    public static LocalizedString ToLower(this LocalizedString localized) =>
        localized.With(ToLower(localized.Text, localized.Language));

    /// <summary>
    /// Lowers the whole text first, so "NEW GAME" becomes "New game". The length check is needed
    /// because lower[..1] throws on an empty text.
    /// </summary>
    public static LocalizedString ToFirstUpper(this LocalizedString localized)
    {
        var lower = ToLower(localized.Text, localized.Language);
        return localized.With(lower.Length == 0 ? "" : ToUpper(lower[..1], localized.Language) + lower[1..]);
    }

    /// <summary>
    /// ToTitleCase leaves words in all capitals as they are, so the text must be lowered first for
    /// "NEW GAME" to become "New Game".
    /// </summary>
    public static LocalizedString ToTitleCase(this LocalizedString localized) =>
        localized.With(CultureInfo.InvariantCulture.TextInfo.ToTitleCase(ToLower(localized.Text, localized.Language)));

    private static LocalizedString With(this LocalizedString localized, string text) => new(text, localized.Language);

    // Turkish has an i with a dot and one without, each with its own capital.
    private static string ToUpper(string text, LanguageEnum language) =>
        (language == LanguageEnum.Turkish ? text.Replace('i', 'İ').Replace('ı', 'I') : text).ToUpperInvariant();

    private static string ToLower(string text, LanguageEnum language) =>
        (language == LanguageEnum.Turkish ? text.Replace('I', 'ı').Replace('İ', 'i') : text).ToLowerInvariant();
}
