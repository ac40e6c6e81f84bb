/*
 * Connects label keys and values to the localization code, with one event that covers both newly
 * loaded texts and a switched language.
 */
using Engine.Ui;

namespace Game.Platform.Texts;

/// <summary>Supplies the labels of the templates with the texts of their keys.</summary>
public sealed class LabelTexts : ITextSource
{
    public event Action Changed
    {
        add
        {
            Localization.StringsLoaded += value;
            Localization.LanguageChanged += value;
        }
        remove
        {
            Localization.StringsLoaded -= value;
            Localization.LanguageChanged -= value;
        }
    }

    /// <summary>
    /// The cast to long drops fractions of a second, so a time of 90.7 seconds is written as 90.
    /// </summary>
    public string Write(object value, string? format) =>
        value is TimeSpan time && format == null ? TimeTexts.PrettyStringFromSeconds((long)time.TotalSeconds) : ValueTexts.Write(value, format, Localization.Culture);

    public void Show(string key, Text label) => Localizer.ApplyLocalization(label, Localizer.Localize(key));
}
