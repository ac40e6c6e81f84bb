using Protos;

namespace Game.Account.Players;

/// <summary>Sums up a player's statistics over all characters.</summary>
public static class PlayerStatsRules
{
    /// <summary>The text for the favourite character of a player without matches.</summary>
    public const string Nobody = "-";

    public static int CountMatches(this PlayerStats stats) => stats.CharStats.Values.Sum(static character => (int)character.MatchesPlayed);

    /// <summary>The matches won, the kills, and the most played character.</summary>
    public static (int MatchesWon, int Kills, string FavoriteCharacter) GetCharStatsAggregate(this PlayerStats stats) =>
    (
        stats.CharStats.Values.Sum(static character => (int)character.MatchesWon),
        stats.CharStats.Values.Sum(static character => (int)character.Kills),
        stats.CharStats.Count > 0 ? stats.CharStats.MaxBy(static entry => entry.Value.MatchesPlayed).Key : Nobody
    );
}
