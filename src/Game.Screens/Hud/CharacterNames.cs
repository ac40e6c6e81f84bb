using Game.Platform.Texts;

namespace Game.Screens.Hud;

/// <summary>Names as players read them: those of creatures that nobody plays are in the player's language.</summary>
public static class CharacterNames
{
    private const string Joey = "kangaroochild";

    public static string Localize(string? name, string? character) =>
        character == Joey || IsGuard(character) ? LocalizationManager.GetLocalizedString(name) : name ?? "";

    public static bool IsGuard(string? character) => character?.Contains("guard", StringComparison.Ordinal) == true;
}
