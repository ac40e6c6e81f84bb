using Game.Account.AbTests;
using Game.Account.Characters;
using Game.Account.Shop;
using Game.Account.TrophyRoad;

namespace Game.Account.Leagues;

/// <summary>Counts trophies, and moves players between leagues.</summary>
public static class LeagueRules
{
    /// <summary>Adds the trophies that a match has won or lost, for the player and for the character.</summary>
    /// <returns>The actual change. Losses may be limited, and a promotion may multiply gains.</returns>
    public static int FinishMatch(PlayerAccount account, string charId, int change, long now)
    {
        if (change > 0)
            change *= PromotionRules.GetTrophyMultiplierOfMatch(account, now);

        if (CharacterRules.Find(account, charId) is { } character)
            change = account.GetTrophyDropModel((int)character.Trophies, (int)character.MaxTrophies, change).GetTrophyDelta();

        CharacterRules.ChangeTrophies(account, charId, change);
        ChangeTrophies(account, change);
        return change;
    }

    /// <summary>Changes the player's trophies. A higher league is reached at once.
    /// A league is lost only when the trophies fall well below its start.</summary>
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

        UpgradeRules.OpenNextLevels(account);
    }

    private static bool HasLost(PlayerAccount account, int leagueId)
    {
        var league = account.Config.LeagueConfig.GetConfigForId(leagueId);
        return account.Player.Data.Trophies < (long)league.TrophiesMin - league.TrophiesThreshold;
    }
}
