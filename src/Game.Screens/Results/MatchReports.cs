using Game.Match.Flow;
using Game.Match.Players;
using Protos;

namespace Game.Screens.Results;

/// <summary>Puts what players are told of their matches into the words in which the server hears it.</summary>
public static class MatchReports
{
    /// <param name="charId">The character that the player has played.</param>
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
