using System.Globalization;
using System.Text.RegularExpressions;
using Game.Platform.Preferences;

namespace Game.Metagame.BattlePass;

/// <summary>Stores the league and season in which the player last saw the battle pass, in case its rewards depend on the league.</summary>
/// <remarks>During a season, the rewards stay those of the league in which the player began it.</remarks>
public static partial class BattlePassPersistenceControl
{
    /// <summary>The news about the battle pass.</summary>
    public enum UpdateType
    {
        /// <summary>The player sees a battle pass for the first time.</summary>
        New,

        /// <summary>A new season has begun, with the rewards of a higher league.</summary>
        Upgrade,
        Same,
    }

    private static string Saved => PlayerPreferences.LastSeenBattlePass;

    /// <param name="league">The player's present league.</param>
    /// <param name="season">The id of the battle pass.</param>
    public static int GetBattlePassLeague(int league, string season) => GetPreviousSeason() is { Length: > 0 } previous && previous != season ? league : GetPreviousLeague(league);

    /// <summary>Stores that the player has seen the battle pass.</summary>
    /// <inheritdoc cref="GetBattlePassLeague"/>
    public static UpdateType UpdateSavedBattlePass(bool isSubscriber, int league, string season)
    {
        if (!isSubscriber && Saved.Length == 0)
        {
            Save(league, season);
            return UpdateType.New;
        }

        var (previousLeague, previousSeason) = (GetPreviousLeague(league), GetPreviousSeason());
        var isSame = previousLeague >= league || previousSeason.Length == 0 || previousSeason == season;
        Save(isSame ? previousLeague : league, season);
        return isSame ? UpdateType.Same : UpdateType.Upgrade;
    }

    private static void Save(int league, string season) => PlayerPreferences.LastSeenBattlePass = string.Create(CultureInfo.InvariantCulture, $"battle_pass_by_league_season_League_{league}_Season_{season}");

    private static string GetPreviousSeason() => Season().Match(Saved).Groups[1].Value;

    private static int GetPreviousLeague(int otherwise) => int.TryParse(League().Match(Saved).Groups[1].Value, CultureInfo.InvariantCulture, out var league) ? league : otherwise;

    [GeneratedRegex("Season_(.*)")]
    private static partial Regex Season();

    [GeneratedRegex("League_([0-9]+)")]
    private static partial Regex League();
}
