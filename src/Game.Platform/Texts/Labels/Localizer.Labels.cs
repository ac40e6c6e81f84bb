using Engine.Ui;

namespace Game.Platform.Texts;

public static partial class Localizer
{
    /// <summary>Shows a text on the label of an object.</summary>
    public static void ApplyLocalization(SceneObject target, LocalizedString localized)
    {
        if (target.GetComponent<Text>() is { } label)
            ApplyLocalization(label, localized);
        else
            Log.Error($"[Fenmoor.Localization.Localizer] {target.Name} has no label.");
    }

    /// <summary>Shows a text on a label, in the reading direction of its language.</summary>
    public static void ApplyLocalization(Text label, LocalizedString localized)
    {
        if (!DataHolder.Settings.LanguageSpecificSupportEnabled)
        {
            label.Value = localized.Text;
            return;
        }

        label.IsRightToLeft = LocalizationSupport.IsRightToLeft(localized.Language);
        label.Value = LocalizationSupport.ApplyLanguageSupport(localized.Text, localized.Language);
    }
}
