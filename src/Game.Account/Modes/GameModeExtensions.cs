/*
 * Translates GameModeType values into string keys and back, and derives text keys, team sizes and
 * categories from them. GameModeString reads a table that is built once, when the type is
 * initialised. The solo, duo, trio and deathmatch tests search the key it returns, so changing a
 * key can also change a mode's category. GetModeFromString goes the other way by parsing enum
 * names, with solo35 as its one special key.
 */
using System.Collections.Frozen;

namespace Game.Account.Modes;

/// <summary>Converts between game modes and the keys that servers and rulesets use for them.</summary>
public static class GameModeExtensions
{
    /// <summary>Keys that differ from the lower-case name.</summary>
    private static readonly FrozenDictionary<GameModeType, string> OwnKeys = new Dictionary<GameModeType, string>
    {
        [GameModeType.Solo35pStd] = "solo35",
        [GameModeType.Solo35pGenerous] = "solo35Generous",
        [GameModeType.Duo2v2_Center] = "duo2v2_center",
        [GameModeType.Trio3v3_Center] = "trio3v3",
        [GameModeType.NetworkTest] = "network_test",
        [GameModeType.TutorialBot1] = "tutorial_bot_1",
        [GameModeType.TutorialBot2] = "tutorial_bot_2",
        [GameModeType.LocalVolcanoMatch] = "train-volcano",
    }.ToFrozenDictionary();

    /// <summary>
    /// Must stay below OwnKeys: static fields are initialised in textual order, and this one reads
    /// OwnKeys while it is built. Duo becomes "duo", while Solo35pStd takes "solo35" from there.
    /// </summary>
    private static readonly FrozenDictionary<GameModeType, string> Keys = Enum.GetValues<GameModeType>()
        .ToFrozenDictionary(static mode => mode, static mode => OwnKeys.GetValueOrDefault(mode, mode.ToString().ToLowerInvariant()));

    /// <summary>The key of a mode, as servers and rulesets use it.</summary>
    public static string GameModeString(this GameModeType mode) => Keys.TryGetValue(mode, out var key) ? key : mode.ToString().ToLowerInvariant();

    /// <summary>Finds a mode by its key or name; <see cref="GameModeType.Solo"/> for any other text.</summary>
    public static GameModeType GetModeFromString(string text) =>
        text == "solo35" ? GameModeType.Solo35pStd
        : Enum.TryParse<GameModeType>(text, ignoreCase: true, out var mode) && Enum.IsDefined(mode) ? mode
        : GameModeType.Solo;

    /// <summary>The key of the text with the mode's name. Modes that differ only in their arena share the name of their team size.</summary>
    public static string GetNameKey(this GameModeType mode)
    {
        // Arena_05_Duo and LegendaryWatch_Duo both give "duo" and so share game_mode_duo; a mode
        // not listed here uses its own key, so TutorialBot1 gives game_mode_tutorial_bot_1.
        var word = mode switch
        {
            GameModeType.Arena_04_SoloStd or GameModeType.Arena_05_SoloStd or GameModeType.LegendaryWatch_Solo => "solo",
            GameModeType.Arena_04_SoloFull or GameModeType.Arena_05_SoloFull or GameModeType.LegendaryWatch_Solo35 => "solo35",
            GameModeType.Arena_04_Duo or GameModeType.Arena_05_Duo or GameModeType.LegendaryWatch_Duo => "duo",
            GameModeType.Arena_04_Trio or GameModeType.Arena_05_Trio or GameModeType.LegendaryWatch_Trio => "trio",
            GameModeType.Arena_04_Penta or GameModeType.Arena_05_Penta or GameModeType.LegendaryWatch_Penta => "penta",
            GameModeType.LegendaryWatch_Tests => "slot_arena",
            GameModeType.Arena_05_Solo10 => "solo10",
            _ => mode.GameModeString(),
        };
        // The prefix depends on the mode's key, not on the word chosen above: Deathmatch gives
        // game_mode_slot_deathmatch.
        return mode.IsDeathmatch() ? $"game_mode_slot_{word}" : $"game_mode_{word}";
    }

    /// <summary>
    /// The ranges compare the numeric values of GameModeType, so a member placed between a Center
    /// and its Savanna takes that range's team size. Modes without an arm count as 1.
    /// </summary>
    public static int NumberOfPlayersPerTeam(this GameModeType mode) => mode switch
    {
        GameModeType.Duo or GameModeType.Arena_04_Duo or GameModeType.Arena_05_Duo or GameModeType.LegendaryWatch_Duo
            or (>= GameModeType.Duo2v2_Center and <= GameModeType.Duo2v2_Savanna) => 2,
        GameModeType.Trio or GameModeType.Trio3v3 or GameModeType.Arena_04_Trio or GameModeType.Arena_05_Trio or GameModeType.LegendaryWatch_Trio
            or (>= GameModeType.Trio3v3_Center and <= GameModeType.Trio3v3_Savanna) => 3,
        GameModeType.Quad or GameModeType.Quad2 => 4,
        GameModeType.Penta or GameModeType.Penta5v5 or GameModeType.Deathmatch or GameModeType.Arena_04_Penta or GameModeType.Arena_05_Penta
            or GameModeType.LegendaryWatch_Penta or (>= GameModeType.Penta5v5_Center and <= GameModeType.Penta5v5_Savanna) => 5,
        GameModeType.Hepta or GameModeType.Hepta2 => 7,
        GameModeType.Ennea or GameModeType.Ennea2 => 9,
        GameModeType.Deca => 10,
        _ => 1,
    };

    /// <summary>
    /// Not the same as a team size of 1: Train has that size, but its key "train" lacks "solo".
    /// </summary>
    public static bool IsSoloGameMode(this GameModeType mode) => mode.GameModeString().Contains("solo", StringComparison.Ordinal);

    /// <summary>
    /// Arena and map variants count too, as in "arena_05_duo" and "duo2v2_center".
    /// </summary>
    public static bool IsDuoGameMode(this GameModeType mode) => mode.GameModeString().Contains("duo", StringComparison.Ordinal);

    /// <summary>
    /// Trio3v3_Center still matches, because its own key is "trio3v3".
    /// </summary>
    public static bool IsTrioGameMode(this GameModeType mode) => mode.GameModeString().Contains("trio", StringComparison.Ordinal);

    /// <summary>
    /// Also decides, through GetMatchRewards, whether chest points follow the player's performance
    /// instead of the placement.
    /// </summary>
    public static bool IsDeathmatch(this GameModeType mode) => mode.GameModeString().Contains("deathmatch", StringComparison.Ordinal);

    /// <summary>
    /// Compares the value, not the key. The live event slot's mode qualifies because its key
    /// "event" parses to Event.
    /// </summary>
    public static bool IsEventGameMode(this GameModeType mode) => mode == GameModeType.Event;

    /// <summary>True for modes that run without a match server.</summary>
    public static bool IsLocalGameMode(this GameModeType mode) =>
        mode is GameModeType.Train or GameModeType.Onboarding or GameModeType.Test or GameModeType.TutorialBot1 or GameModeType.TutorialBot2 or GameModeType.LocalVolcanoMatch;

    /// <summary>The practice mode for an arena.</summary>
    public static GameModeType GetGameModeFromArenaType(ArenaType arena) => Enum.TryParse<GameModeType>(arena.ToString(), out var mode) ? mode : GameModeType.Train;

    /// <summary>
    /// Numbers other than 1 and 2, including 0 and negatives, give Solo, which is not a local mode.
    /// </summary>
    public static GameModeType GetModeFromBotMatch(int number) => number switch
    {
        1 => GameModeType.TutorialBot1,
        2 => GameModeType.TutorialBot2,
        _ => GameModeType.Solo,
    };
}
