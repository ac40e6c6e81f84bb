
namespace Game.Screens.Hud;

/// <summary>Names as players read them: those of creatures that nobody plays are in the player's language.</summary>
public static class CharacterNames
{
    private const string Joey = "kangaroochild";

    public static string Shown(string? name, string? character) =>
        character == Joey || IsGuard(character) ? Localize(name) : name ?? "";

    public static bool IsGuard(string? character) => character?.Contains("guard", StringComparison.Ordinal) == true;
}
