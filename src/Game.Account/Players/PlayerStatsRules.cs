using Protos;

namespace Game.Account.Players;

/// <summary>Adds up what a player has done with all his characters.</summary>
public static class PlayerStatsRules
{
    /// <summary>The favorite of who has not played.</summary>
    public const string Nobody = "-";

    public static int CountMatches(this PlayerStats stats) => stats.CharStats.Values.Sum(static character => (int)character.MatchesPlayed);

    /// <summary>Matches won, kills, and the character that was played most.</summary>
    public static (int MatchesWon, int Kills, string FavoriteCharacter) GetCharStatsAggregate(this PlayerStats stats) =>
    (
        stats.CharStats.Values.Sum(static character => (int)character.MatchesWon),
        stats.CharStats.Values.Sum(static character => (int)character.Kills),
        stats.CharStats.Count > 0 ? stats.CharStats.MaxBy(static entry => entry.Value.MatchesPlayed).Key : Nobody
    );
}
