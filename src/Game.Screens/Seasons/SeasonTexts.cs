using Game.Metagame;
using Game.Platform.Texts;

namespace Game.Screens.Seasons;

/// <summary>Tells players how long the season lasts.</summary>
public static class SeasonTexts
{
    /// <summary>"3d 4h", which changes with time.</summary>
    public static string TimeLeft(MetagameCacheCollection caches) => TimeTexts.SimplePrettyStringFromSeconds(caches.SeasonCache.GetRemainingTimeInSeconds());

    public static string EndsIn(MetagameCacheCollection caches) => Localize("season_ends_in", TimeLeft(caches));

    /// <summary>What becomes of trophies when it ends.</summary>
    public static string ResetTip(MetagameCacheCollection caches) => Localize("trophy_road_league_progression_tip", caches.Account.Config.SeasonConfig.TrophyResetThreshold);
}
