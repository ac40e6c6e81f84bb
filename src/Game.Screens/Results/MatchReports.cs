using Game.Match.Flow;
using Game.Match.Players;
using Protos;

namespace Game.Screens.Results;

/// <summary>Converts the result of a match into the message for the metagame server.</summary>
public static class MatchReports
{
    /// <param name="charId">The animal that the player has played.</param>
    public static PlayerExitArgs Describe(this MatchEndedStruct match, string charId) => new()
    {
        Char = charId,
        ChestUnits = match.ChestUnitsGained,
        GoldReceived = match.Gold,
        ScoreDelta = match.TrophiesDelta,
        Kills = { (match.KillsData ?? []).Select(static kill => PlayerStatsKillData.Parse(kill).GetProto()) },
        RankPosition = match.RankPosition,
        MilesRan = match.MilesRan,
        MilesSwan = match.MilesSwan,
        MedkitsUsed = match.MedkitsUsed,
        SecondsStandStill = match.SecondsStandStill,
        TeamSize = match.TeamSize,
        HasMostKills = match.HasMostKills,
        IsPayingEnergy = match.IsPayingEnergy,
    };
}
