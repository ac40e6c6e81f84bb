/*
 * Arena names double as game mode names: GameModeExtensions parses them as GameModeType, so a
 * renamed member may become Train.
 */
namespace Game.Account.Modes;

/// <summary>The arenas of practice matches.</summary>
public enum ArenaType
{
    Arena3 = 0,
    Arena_04_SoloStd = 1,
    Arena_04_SoloFull = 2,
    Arena_04_Duo = 3,
    Arena_04_Trio = 4,
    Arena_04_Penta = 5,
    Arena_05_SoloStd = 6,
    Arena_05_SoloFull = 7,
    Arena_05_Duo = 8,
    Arena_05_Trio = 9,
    Arena_05_Penta = 10,
    Arena_05_Solo10 = 11,
}
