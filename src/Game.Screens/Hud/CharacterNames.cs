using Game.Match.Flow;

namespace Game.Screens.Hud;

/// <summary>Names for players to read. Guards and the arena have localized names.</summary>
public static class CharacterNames
{
    internal const string Lava = "lava";
    internal const string RedZone = "redzone";
    private const string Joey = "kangaroochild";

    public static string Shown(string? name, string? character) =>
        character == Joey || IsGuard(character) ? Localize(name) : name ?? "";

    /// <summary>The name of a player's killer, or of the deadly part of the arena.</summary>
    public static string OfKiller(SomeoneDiesDetailedStruct death) => death.OtherChar switch
    {
        RedZone => Localize(RedZone),
        { } key when key.Contains(Lava, StringComparison.Ordinal) => Localize(Lava),
        var key => Shown(death.OtherName, key),
    };

    public static bool IsGuard(string? character) => character?.Contains("guard", StringComparison.Ordinal) == true;
}
