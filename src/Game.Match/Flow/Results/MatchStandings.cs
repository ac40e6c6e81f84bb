using Game.Account.Matches;
using Game.Account.Modes;
using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Simulation;
using Protos;

namespace Game.Match.Flow;

/// <summary>Rates the players of a running match against each other. Place 1 is the best.</summary>
public sealed partial class MatchStandings(MatchReferee referee, MetagameGameModeConfig modes)
{
    [Dependency] private static partial GameCore Core { get; }

    private PlayersCollection Players => referee.PlayersCollection;

    /// <summary>The player's placement at this moment, or the final one for a result.</summary>
    public int GetCurrentPlacement(string playerId, PlayerGameResultType result, bool isMvp)
    {
        if (!referee.GameMode.IsDeathmatch())
            return result == PlayerGameResultType.Winner ? 1 : GetPlaceAmongLiving(playerId);

        return isMvp ? 1 : result switch
        {
            PlayerGameResultType.Winner => 2,
            PlayerGameResultType.Draw => 3,
            PlayerGameResultType.Loser => 4,
            _ => 5,
        };
    }

    /// <summary>Whether at least half of all placements are worse. Until then, players who give up win nothing.</summary>
    /// <remarks>Beginners win trophies on every place, so that leaving each match at once would otherwise bring more than playing.</remarks>
    public bool IsInBetterHalf(int placement) => placement <= modes.GetLastPossiblePosition(referee.Mode) / 2;

    public int GetTrophiesDelta(PlayerProfile profile, PlayerGameResultType result, bool isMvp) =>
        RewardsOf(profile.GameModeSlotsGroup).GetDeltaTrophies(GetCurrentPlacement(profile.PlayerId, result, isMvp), profile.CharScore);

    /// <summary>The change of trophies that a placement brings to a player with this number of trophies.</summary>
    public int GetTrophiesDelta(int placement, int trophies) => RewardsOf(Core.CurrentRuleset.GameModeSlotsGroup).GetDeltaTrophies(placement, trophies);

    public int GetTrophiesBotDelta(PlayerProfile bot, PlayerGameResultType result) =>
        RewardsOf(Core.CurrentRuleset.GameModeSlotsGroup)
            .GetBotDeltaTrophies(GetCurrentPlacement(bot.PlayerId, result, isMvp: false), bot.CharScore);

    /// <summary>The change of a player's matchmaking rating if the match ended now.</summary>
    public int GetMMRDelta(PlayerProfile profile)
    {
        Players.CalcPlayerListOnDeath(profile.TeamId, static player => player.CharMMR, out var alive, out var dead);
        return MatchmakingRatingUtils.GetDeltaMMR(profile.CharMMR, alive, dead);
    }

    /// <param name="mvpValue">The player's performance, which counts in place of the placement in game modes where players respawn.</param>
    /// <param name="bonusChestUnits">The part of the points that is a bonus for the player's first matches.</param>
    public int GetChestPoints(PlayerProfile profile, GetPlayerProfileAnswer? answer, PlayerGameResultType result, bool isMvp, float mvpValue, out int bonusChestUnits) =>
        RewardsOf(profile.GameModeSlotsGroup)
            .GetChestPoints(GetCurrentPlacement(profile.PlayerId, result, isMvp), answer?.MatchesPlayed ?? 0, mvpValue, out bonusChestUnits);

    /// <summary>The trophies and stars that a player would get if the match ended now.</summary>
    public (int Trophies, int StarUnits) GetPresentWorth(PlayerProfile profile, GetPlayerProfileAnswer? answer)
    {
        var units = GetChestPoints(profile, answer, PlayerGameResultType.InGame, isMvp: false, mvpValue: 0, out var bonus);
        return (GetTrophiesDelta(profile, PlayerGameResultType.InGame, isMvp: false), units - bonus);
    }

    /// <summary>A player's place among the living, which include guards.</summary>
    private int GetPlaceAmongLiving(string playerId)
    {
        var player = Players.RealPlayersPool.GetPlayerObject(playerId);
        var isAlive = player.Exists() && player.GetComponent<HealthController>() is { } health && !health.IsDead();
        return (isAlive ? 0 : 1) + Players.AllInGamePlayers.Count + Players.GuardsInGame.Count;
    }

    private MatchRewards RewardsOf(string? group) => modes.GetMatchRewards(modes.GetGameMode(referee.GameMode, group) ?? referee.Mode);
}
