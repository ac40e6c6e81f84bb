namespace Game.Match.Network;

/// <summary>The reasons why the match server refuses or loses a joining player.</summary>
/// <remarks>Logs contain these names.</remarks>
public enum MatchErrorType : byte
{
    Unknown = 0,

    /// <summary>A reconnecting player is missing among the players.</summary>
    PlayerNotFound_01 = 1,

    /// <summary>A reconnecting player has no object.</summary>
    PlayerNotFound_02 = 2,

    /// <summary>A player to spawn has no profile.</summary>
    PlayerNotFound_03 = 3,

    /// <summary>A player loaded the arena without having been admitted.</summary>
    PlayerNotFound_04 = 4,

    /// <summary>A player who is connected has no profile.</summary>
    PlayerNotFound_05 = 5,

    /// <summary>A player who connects has no profile.</summary>
    PlayerNotFound_06 = 6,

    /// <summary>A reconnecting player was never admitted.</summary>
    PlayerNotFound_07 = 7,

    /// <summary>A player who is ready has no profile.</summary>
    PlayerNotFound_08 = 8,

    /// <summary>The player's connection is gone or not ready for the first data.</summary>
    PlayerNotReady_01 = 9,

    /// <summary>The metagame server refused the player, or the player claimed to be someone else.</summary>
    PlayerNotAuthorized_01 = 10,

    /// <summary>The arena of a reconnecting player is gone.</summary>
    SceneNotLoaded_01 = 11,

    /// <summary>Spawning failed.</summary>
    UnhandledException_01 = 12,

    /// <summary>Admitting the player to the arena failed.</summary>
    UnhandledException_02 = 13,
}
