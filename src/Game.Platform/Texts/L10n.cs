namespace Game.Platform.Texts;

/// <summary>Looks up texts from code: any file of the game can write <c>Localize("ok")</c>.</summary>
public static class L10n
{
    /// <summary>Returns the text of a key in the player's language, with its tokens filled in. Without a text, returns the key.</summary>
    public static string Localize(string? key, params object?[] tokens) => Localizer.Localize(key, tokens).Text;

    public static string Localize(string? key, TextProcessingMode mode, params object?[] tokens) => Localizer.Localize(key, tokens).ToProcessingMode(mode).Text;
}
