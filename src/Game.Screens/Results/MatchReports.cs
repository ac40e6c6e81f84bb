/*
 * Copies a finished match field by field into the protobuf arguments, taking the character and the
 * deathmatch flag from the summary itself and the rest from its match data.
 */
using Game.Match.Players;
using Protos;

namespace Game.Screens.Results;

/// <summary>Converts the result of a match into the message for the metagame server.</summary>
public static class MatchReports
{
    /// <summary>
    /// Kill entries are parsed one by one into their proto form, and null kill data gives an empty
    /// list, because Select would throw on null.
    /// </summary>
    public static PlayerExitArgs Describe(this SummaryScreenModel result) => new()
    {
        Char = result.CharId,
        ChestUnits = result.Match.ChestUnitsGained,
        GoldReceived = result.Match.Gold,
        ScoreDelta = result.Match.TrophiesDelta,
        Kills = { (result.Match.KillsData ?? []).Select(static kill => PlayerStatsKillData.Parse(kill).GetProto()) },
        RankPosition = result.Match.RankPosition,
        MilesRan = result.Match.MilesRan,
        MilesSwan = result.Match.MilesSwan,
        MedkitsUsed = result.Match.MedkitsUsed,
        SecondsStandStill = result.Match.SecondsStandStill,
        TeamSize = result.Match.TeamSize,
        HasMostKills = result.Match.HasMostKills,
        IsPayingEnergy = result.Match.IsPayingEnergy,
        IsDeathmatch = result.IsDeathmatch,
    };
}
