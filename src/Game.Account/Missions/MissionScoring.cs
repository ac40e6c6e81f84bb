using Game.Account.Matches;
using Protos;

namespace Game.Account.Missions;

/// <summary>Computes how much a match counts for each type of mission.</summary>
public static class MissionScoring
{
    private const int Duo = 2;

    /// <summary>True for missions that must be fulfilled within one match. Their score is that of the best match, not a sum.</summary>
    public static bool IsOfOneMatch(string type) =>
        type is MetagameMissionsType.KillAnimalsRound or MetagameMissionsType.KillGuardsRound or MetagameMissionsType.StayStillRound or MetagameMissionsType.UseMedKitsRound;

    /// <summary>True for missions that a player who plays alone cannot fulfil.</summary>
    public static bool NeedsTeam(string type) => type is MetagameMissionsType.PlayDuoMode or MetagameMissionsType.PlayTeamMode or MetagameMissionsType.WinRoundDuoMode;

    /// <param name="arguments">The characters that the mission names, as "param1" and "param2".</param>
    /// <returns>The score; null if the match does not concern the mission.</returns>
    public static int? GetScore(string type, IDictionary<string, string> arguments, PlayerExitArgs match) => type switch
    {
        MetagameMissionsType.KillAnimals or MetagameMissionsType.KillAnimalsRound => match.AnimalKills,
        MetagameMissionsType.KillGuards or MetagameMissionsType.KillGuardsRound => match.GuardKills,
        MetagameMissionsType.KillEnemiesInWater => match.Kills.Count(static kill => kill.OtherBiome == "water"),
        MetagameMissionsType.KillEnemiesInRedZone => match.Kills.Count(static kill => kill.OtherOnRedzone),
        MetagameMissionsType.KillEnemiesInBush => match.Kills.Count(static kill => kill.Biome == "bush"),
        MetagameMissionsType.KillCharWithChar when IsAbout(arguments, "param2", match.Char) => match.Kills.Count(kill => IsAbout(arguments, "param1", kill.OtherCharID)),
        MetagameMissionsType.KillAnimalsWithChar when IsAbout(arguments, "param1", match.Char) => match.AnimalKills,
        MetagameMissionsType.StayStillRound => match.SecondsStandStill,
        MetagameMissionsType.MilesRan => match.MilesRan,
        MetagameMissionsType.MilesSwan => match.MilesSwan,
        MetagameMissionsType.UseMedKits or MetagameMissionsType.UseMedKitsRound => match.MedkitsUsed,
        MetagameMissionsType.WinRound => CountWin(match),
        MetagameMissionsType.WinRoundRow when match.IsWin => 1,
        MetagameMissionsType.WinRoundWithMostKills when match.HasMostKills => CountWin(match),
        MetagameMissionsType.WinRoundDuoMode when match.TeamSize == Duo => CountWin(match),
        MetagameMissionsType.PlayDuoMode when match.TeamSize == Duo => 1,
        MetagameMissionsType.PlayTeamMode when match.TeamSize >= Duo => 1,
        _ => null,
    };

    /// <summary>True if the match has ended a row of wins.</summary>
    public static bool IsRowOver(string type, PlayerExitArgs match) => type == MetagameMissionsType.WinRoundRow && !match.IsWin;

    private static int CountWin(PlayerExitArgs match) => match.IsWin ? 1 : 0;

    private static bool IsAbout(IDictionary<string, string> arguments, string name, string charId) => arguments.TryGetValue(name, out var wanted) && wanted == charId;
}
