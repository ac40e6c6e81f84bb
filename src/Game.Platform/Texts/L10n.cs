namespace Game.Platform.Texts;

/// <summary>Localization for code that puts texts together itself: any file of the game can write <c>Localize("ok")</c>.</summary>
public static class L10n
{
    /// <summary>The text of a key in the player's language, with its tokens filled in; the key itself when there is none.</summary>
    public static string Localize(string? key, params object?[] tokens) => Localizer.Localize(key, tokens).Text;

    public static string Localize(string? key, TextProcessingMode mode, params object?[] tokens) => Localizer.Localize(key, tokens).ToProcessingMode(mode).Text;
}
