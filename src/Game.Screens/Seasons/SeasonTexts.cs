using Game.Metagame;
using Game.Platform.Texts;

namespace Game.Screens.Seasons;

/// <summary>Texts about the end of the season.</summary>
public static class SeasonTexts
{
    /// <summary>The remaining time, such as "3d 4h".</summary>
    public static string TimeLeft(MetagameCacheCollection caches) => TimeTexts.PrettyStringFromSeconds(caches.SeasonCache.GetRemainingTimeInSeconds());

    public static string EndsIn(MetagameCacheCollection caches) => Localize("season_ends_in", TimeLeft(caches));

    /// <summary>Explains how trophies are reset at the end.</summary>
    public static string ResetTip(MetagameCacheCollection caches) => Localize("trophy_road_league_progression_tip", caches.Account.Config.SeasonConfig.TrophyResetThreshold);
}
