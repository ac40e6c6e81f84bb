using Game.Account.TrophyRoad;

namespace Game.Account.Leagues;

/// <summary>Moves players between the leagues as they win and lose trophies.</summary>
public static class LeagueRules
{
    /// <summary>The league of the most trophies that the player has ever had.</summary>
    public static int GetMaxLeague(PlayerAccount account) => account.Config.LeagueConfig.GetLeagueForScore((int)account.Player.Data.MaxTrophies);

    /// <summary>Counts the trophies that a match has brought or cost.</summary>
    /// <remarks>A league is won at once, and lost only by falling well below where it begins.</remarks>
    public static void ChangeTrophies(PlayerAccount account, int change)
    {
        var player = account.Player.Data;
        player.Trophies = (uint)Math.Max(0, player.Trophies + (long)change);
        player.SeasonMaxTrophies = Math.Max(player.SeasonMaxTrophies, player.Trophies);
        player.MaxTrophies = Math.Max(player.MaxTrophies, player.Trophies);

        var league = (uint)account.Config.LeagueConfig.GetLeagueForScore((int)player.Trophies);
        if (change > 0)
            player.League = Math.Max(player.League, league);
        else if (HasLost(account, (int)player.League))
            player.League = league;

        account.Player.Touch();
        if (change > 0)
            FeatureRules.UnlockByLeague(account);
    }

    private static bool HasLost(PlayerAccount account, int leagueId)
    {
        var league = account.Config.LeagueConfig.GetConfigForId(leagueId);
        return account.Player.Data.Trophies < (long)league.TrophiesMin - league.TrophiesThreshold;
    }
}
