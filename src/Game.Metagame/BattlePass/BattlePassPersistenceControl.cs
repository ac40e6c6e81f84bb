using System.Globalization;
using System.Text.RegularExpressions;
using Game.Platform.Preferences;

namespace Game.Metagame.BattlePass;

/// <summary>Remembers for which league and season the player last saw the battle pass, where its rewards depend on the league.</summary>
/// <remarks>Within a season they stay those of the league in which it began for him.</remarks>
public static partial class BattlePassPersistenceControl
{
    /// <summary>What is new on the battle pass.</summary>
    public enum UpdateType
    {
        /// <summary>The player sees one for the first time.</summary>
        New,

        /// <summary>A new season has brought him that of a higher league.</summary>
        Upgrade,
        Same,
    }

    private static string Saved => PlayerPreferences.LastSeenBattlePass;

    /// <param name="league">The player's present one.</param>
    /// <param name="season">The id of the battle pass.</param>
    public static int GetBattlePassLeague(int league, string season) => GetPreviousSeason() is { Length: > 0 } previous && previous != season ? league : GetPreviousLeague(league);

    /// <summary>Notes that the player looks at the battle pass.</summary>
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
